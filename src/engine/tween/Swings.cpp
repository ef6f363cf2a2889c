/*
 * Moves a property away from its value and back again, as a punch that swings and fades or as a
 * shake through random points. Both only supply a function from position to offset; one shared
 * tween adds that offset to the start value. The swings that have begun are kept in a common list,
 * so that a new one can find the value at rest beneath those already running.
 */
#include <algorithm>
#include <cmath>
#include <cstddef>
#include <glm/common.hpp>
#include <memory>
#include <numbers>
#include <random>
#include <utility>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/tween/Tweens.h"

// Punches and shakes.
namespace engine {

namespace {

/// The same in each run.
float Random() {
    static std::minstd_rand generator;
    return std::uniform_real_distribution<float>(0, 1)(generator);
}

/// Away from the start value and back to it. Several may run on one object: each counts from where
/// it would stand without the others.
class SwingTween final : public Tween {
public:
    /// How far it is away at a position from 0 to 1.
    using Offset = std::function<Vector4(float)>;

    // The base and object_ take the owner before the property is moved into its member; object_ is
    // declared ahead of property_ for that.
    SwingTween(Property property, float seconds, bool snapping, Offset offset)
        : Tween(property.owner, seconds, Ease::Linear),
          object_(ObjectOf(property.owner)),
          property_(std::move(property)),
          offset_(std::move(offset)),
          isSnapping_(snapping) {}
    ~SwingTween() override { std::erase(Begun(), this); }

    static Pointer Start(const Property& property, float seconds, bool snapping, Offset offset) {
        auto made = std::make_shared<SwingTween>(property, seconds, snapping, std::move(offset));
        Tween::Start(made);
        return made;
    }

private:
    // The list is never destroyed, so a tween that dies while the program ends can still take
    // itself out of it. It holds plain pointers, which is why both Release and the destructor
    // remove them.
    static std::vector<SwingTween*>& Begun() {
        static auto& begun = *new std::vector<SwingTween*>;
        return begun;
    }

    void Begin() override {
        std::vector<std::pair<SwingTween*, Amount>> others;
        // Each other swing on the same object that is away is put back to its start for a moment.
        // Without this, a punch begun while another is 3 units out would take those 3 units for
        // its rest and keep them for good.
        for (SwingTween* other : Begun()) {
            if (!other->isAway_ || !other->IsPlaying() || other->IsOrphan()) continue;
            if (other->object_ != object_) continue;
            others.emplace_back(other, other->property_.read());
            other->property_.write(other->start_);
        }
        start_ = property_.read().parts;
        // They may move something else than this one.
        for (; !others.empty(); others.pop_back()) {
            others.back().first->property_.write(others.back().second);
        }
        Begun().push_back(this);
    }

    // A component counts as the object that owns it, so swings of different components of one
    // object find each other.
    static const Object* ObjectOf(const Object* owner) {
        const auto* component = dynamic_cast<const Component*>(owner);
        return component != nullptr ? &component->Owner() : owner;
    }

    void Apply(float position) override {
        // Position 1 wraps to 0, where both kinds of offset are zero, so the end is the start
        // value. Whole passes added by incremental loops drop out as well.
        const Vector4 offset = offset_(position - std::floor(position));
        isAway_ = offset != Vector4(0);
        const Vector4 value = start_ + offset;
        property_.write(isSnapping_ ? glm::round(value) : value);
    }

    void Release() override {
        Tween::Release();
        std::erase(Begun(), this);
        property_ = {};
        offset_ = nullptr;
    }

    Handle<Object> object_;
    Property property_;
    Offset offset_;
    Vector4 start_{0};
    bool isSnapping_;
    bool isAway_ = false;
};

}  // namespace

Tween::Pointer Punch(const Property& property, const Amount& punch, float seconds, int vibrato,
                     float elasticity, bool snapping) {
    // Each half wave is one swing, and there is at least one.
    const float swings = static_cast<float>(std::max(vibrato, 1)) * std::numbers::pi_v<float>;
    return SwingTween::Start(
        property, seconds, snapping, [by = punch.parts, swings, elasticity](float t) {
            const float swing = std::sin(t * swings);
            const float there = std::abs(swing);
            // With elasticity 1 it swings to both sides, with 0 the swings back are folded to the
            // front. For two swings and elasticity 1, it is 0.5625 of the punch at t = 0.25 and
            // -0.0625 at t = 0.75.
            return by * ((there + (swing - there) * elasticity) * (1 - t) * (1 - t));
        });
}

Tween::Pointer Shake(const Property& property, float seconds, const Amount& strength, int vibrato,
                     float randomness, bool snapping) {
    const int count = std::clamp(ToInt(static_cast<float>(vibrato) * seconds), 2, 1000);
    const float chance = std::clamp(randomness / 180, 0.0f, 1.0f);
    // One point more than there are steps. The first and last stay zero, so the shake leaves from
    // rest and returns to it.
    std::vector<Vector4> points(static_cast<std::size_t>(count) + 1, Vector4(0));
    for (int i = 1; i < count; ++i) {
        const float side = i % 2 == 0 ? -1.0f : 1.0f;
        const float left = 1 - static_cast<float>(i) / static_cast<float>(count);
        for (int part = 0; part < 4; ++part) {
            // Blends the alternating side with a random number from -1 to 1. A randomness of 90
            // gives a chance of 0.5, and a point on the positive side then falls between 0 and 1.
            const float factor = side + (Random() * 2 - 1 - side) * chance;
            points[static_cast<std::size_t>(i)][part] = strength.parts[part] * factor * left;
        }
    }
    return SwingTween::Start(
        property, seconds, snapping, [points = std::move(points)](float position) {
            const float at = position * static_cast<float>(points.size() - 1);
            const auto before = static_cast<std::size_t>(at);
            const float t = at - static_cast<float>(before);
            // The smooth step has no slope at its ends, so the way has no kink at the points.
            return glm::mix(points[before], points[before + 1], t * t * (3 - 2 * t));
        });
}

}  // namespace engine
