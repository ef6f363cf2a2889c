#pragma once

#include "engine/draw/Light.h"

namespace game {

/// Makes the light on its object flicker like a flame: intensity, range and colour ease towards
/// random targets.
class FlickerLight final : public engine::Component {
public:
    /// Draws new targets three times, and then sets `loopEnd`.
    engine::Routine Timer();

    void OnStarted() override;
    /// A routine ends with the object's deactivation, so it starts anew.
    void OnEnabled() override { loopEnd = loopEnd || (lamp_ && !timer_.IsRunning()); }
    void OnLateFrame() override;

    float lampSpeed = 0.1f;  // seconds between targets
    float intens_Speed = 9;
    float minIntens = 0.8f;
    float maxIntens = 3.5f;
    float range_Speed = 12;
    float minRange = 2.8f;
    float maxRange = 13.5f;
    engine::Color col_Main;  // the light's colour now
    float col_Speed = 1.5f;
    engine::Color col_Blend1{1, 0.92f, 0.016f, 1};
    engine::Color col_Blend2{1, 0, 0, 1};
    bool timung = false;   // the routine is past its first step
    bool loopEnd = false;  // the next one is due

private:
    void DrawTargets();

    engine::Handle<engine::Light> lamp_;
    engine::RoutineHandle timer_;
    float intensity_ = 0;
    float range_ = 0;
    float targetIntensity_ = 0;
    float targetRange_ = 0;
    engine::Color targetColor_{0, 0, 0, 0};
};

}  // namespace game
