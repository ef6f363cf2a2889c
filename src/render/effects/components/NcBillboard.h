#pragma once

#include "engine/scene/Transform.h"
#include "render/effects/components/EffectBehaviour.h"

namespace game {

/// Turns its object to the game camera in every frame.
class NcBillboard final : public EffectBehaviour {
public:
    enum class AXIS_TYPE { AXIS_FORWARD, AXIS_BACK, AXIS_RIGHT, AXIS_LEFT, AXIS_UP, AXIS_DOWN };
    enum class ROTATION { NONE, RND, ROTATE };
    enum class AXIS { X, Y, Z };

    bool m_bCameraLookAt = false;   // to the camera's position, not parallel to its view
    bool m_bFixedObjectUp = false;  // keeps its own up axis, not the camera's
    bool m_bFixedStand = false;     // without pitch
    AXIS_TYPE m_FrontAxis = AXIS_TYPE::AXIS_FORWARD;
    // A further turn: by a random angle, or steadily.
    ROTATION m_RatationMode = ROTATION::NONE;
    AXIS m_RatationAxis = AXIS::Z;
    float m_fRotationValue = 180;  // degrees per second

    /// Draws another random angle, and turns at once.
    void UpdateBillboard();

    void OnCreated() override;
    void OnEnabled() override { UpdateBillboard(); }
    void OnFrame() override;

private:
    engine::Handle<engine::Transform> camera_;
    float randomDegrees_ = 0;
    float spunDegrees_ = 0;
};

}  // namespace game
