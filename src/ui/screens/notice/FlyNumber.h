#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "session/FontAnimInfo.h"

namespace game {

/// A number or word over a position in the world. It follows that position on the screen, drifts
/// away after its style's delay, and destroys its object when the style's template has faded out.
/// Its parent's origin must be the lower left corner of the screen.
class FlyNumber final : public engine::Component {
public:
    /// `dir` is the direction of the drift in radians: 0 is right, half pi is up.
    void initFlyNumber(FontType type, std::string text, const engine::Transform& target, float dir);

    void OnFrame() override;

private:
    engine::Routine ShowText(FontType type, std::string text);
    void FollowTarget();

    engine::Handle<engine::Transform> target_;
    engine::Handle<engine::SceneObject> font_;  // the instance of the style's template
    engine::Vector2 velocity_{0};
    engine::Vector2 anchor_{0};  // where the target was seen last
    engine::Vector2 drift_{0};
    float waitSeconds_ = 0.5f;
    bool isLeaving_ = false;
};

}  // namespace game
