/*
 * Drives the camera's field of view through a zoom, one step a frame. `Execute` notes the start
 * values and enters the first stage; `OnFrame` then sets the view and lets `Advance` count the
 * time and change the stage.
 */
#include "combat/skills/CameraZoomerForSkill.h"

#include "engine/base/Time.h"

namespace game {

void CameraZoomerForSkill::Execute(float sustain) {
    const engine::Camera* camera = m_Camera.get();
    if (camera == nullptr) return;
    if (stage_ == Stage::Idle) original_ = camera->fieldOfView;
    from_ = camera->fieldOfView;
    timer_ = 0;
    m_fSustainDuration = sustain;
    stage_ = Stage::In;
}

void CameraZoomerForSkill::OnFrame() {
    engine::Camera* camera = m_Camera.get();
    if (camera == nullptr) return;
    const auto progress = [&](float seconds) { return seconds > 0 ? timer_ / seconds : 1; };
    switch (stage_) {
        case Stage::In:
            camera->fieldOfView = engine::Lerp(from_, m_fCameraHeight, progress(m_fZoomInDuration));
            return Advance(m_fZoomInDuration, Stage::Hold);
        case Stage::Hold:
            // Storing the height in `from_` gives the way back its starting value.
            camera->fieldOfView = from_ = m_fCameraHeight;
            return Advance(m_fSustainDuration, Stage::Out);
        case Stage::Out:
            camera->fieldOfView = engine::Lerp(from_, original_, progress(m_fZoomOutDuration));
            return Advance(m_fZoomOutDuration, Stage::Restore);
        case Stage::Restore:
            // The last frame of `Out` is drawn before its time is up, so this sets the exact
            // original.
            return Restore();
        case Stage::Idle:
            return;
    }
}

void CameraZoomerForSkill::OnDisabled() {
    if (stage_ != Stage::Idle) Restore();
}

void CameraZoomerForSkill::Restore() {
    stage_ = Stage::Idle;
    if (engine::Camera* camera = m_Camera.get()) camera->fieldOfView = original_;
}

void CameraZoomerForSkill::Advance(float seconds, Stage next) {
    timer_ += engine::Time::Frame();
    if (timer_ < seconds) return;
    // The excess carries over: 0.26 s against 0.25 leaves 0.01 for the next stage.
    timer_ -= seconds;
    stage_ = next;
}

}  // namespace game
