#pragma once

#include "engine/draw/Camera.h"
#include "engine/scene/Component.h"

namespace game {

/// Zooms a camera for a skill: to the skill's field of view, a hold, and back.
class CameraZoomerForSkill final : public engine::Component {
public:
    void SetCamera(engine::Camera* camera) { m_Camera = camera; }
    /// A zoom that starts during another one still returns to where the first began.
    void Execute(float sustain);

    void OnFrame() override;
    /// Ends the zoom, since no further frame would.
    void OnDisabled() override;

    engine::Handle<engine::Camera> m_Camera;
    // In seconds.
    float m_fZoomInDuration = 0.25f;
    float m_fSustainDuration = 2;
    float m_fZoomOutDuration = 0.25f;
    float m_fCameraHeight = 60;  // the zoomed field of view, in degrees

private:
    enum class Stage { Idle, In, Hold, Out, Restore };

    void Restore();
    /// Counts the frame, and goes on to `next` once the stage has lasted that long.
    void Advance(float seconds, Stage next);

    float from_ = 0;      // the field of view at the start of the stage
    float original_ = 0;  // and before the zoom
    float timer_ = 0;
    Stage stage_ = Stage::Idle;
};

}  // namespace game
