#include "ui/framework/pointer/RestScale.h"

#include <glm/geometric.hpp>
#include <utility>

namespace game {

using engine::Vector2;
using engine::Vector3;

// What pops in may wait for less.
constexpr int kRestFrames = 20;

void RestScale::Watch(const engine::Transform& widget) {
    // Over two frames, since what scales the widget may have had its turn already.
    const Vector3 last = std::exchange(last_, widget.LocalScale());
    wasStill_ = last_ == last;
    stillFrames_ = wasStill_ ? stillFrames_ + 1 : 0;
    if (!isKnown_ && stillFrames_ >= kRestFrames) value_ = last_;
}

bool RestScale::Find(const engine::Transform& widget, float pressed) {
    const Vector3 now = widget.LocalScale();
    const float change =
        glm::distance(Vector2(now), Vector2(value_)) / glm::length(Vector2(value_));
    const bool isStill = wasStill_ && now == last_;
    // A pulse, or an earlier press, stays near the scale at rest.
    if (!isStill && change > pressed + 0.3f) return false;
    const bool wasKnown = std::exchange(isKnown_, true);
    if (isStill && (!wasKnown || change > pressed + 0.01f)) value_ = now;
    return true;
}

}  // namespace game
