#include "render/environment/FlickerLight.h"

#include <glm/common.hpp>

#include "engine/base/Random.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

using engine::Color;
using engine::Lerp;

namespace {

Color Blend(const Color& from, const Color& to, float t) {
    return {Lerp(from.r, to.r, t), Lerp(from.g, to.g, t), Lerp(from.b, to.b, t),
            Lerp(from.a, to.a, t)};
}

float SmoothStep(float from, float to, float t) {
    return Lerp(from, to, glm::smoothstep(0.0f, 1.0f, t));
}

}  // namespace

void FlickerLight::OnStarted() {
    lamp_ = Owner().Get<engine::Light>();
    if (!lamp_) return;
    intensity_ = lamp_->intensity;
    range_ = lamp_->range;
    lamp_->color = col_Main;
    timer_ = StartRoutine(Timer());
}

engine::Routine FlickerLight::Timer() {
    loopEnd = false;
    for (const bool isSecond : {false, true}) {
        timung = isSecond;
        DrawTargets();
        co_await engine::Wait::Seconds(lampSpeed);
    }
    loopEnd = true;
    DrawTargets();
    co_await engine::Wait::NextFrame();
}

void FlickerLight::DrawTargets() {
    engine::Random& random = engine::Random::Shared();
    targetIntensity_ = random.Range(minIntens, maxIntens);
    targetRange_ = random.Range(minRange, maxRange);
    targetColor_ = Blend(col_Blend1, col_Blend2, random.Unit());
}

void FlickerLight::OnLateFrame() {
    engine::Light* lamp = lamp_.get();
    if (lamp == nullptr) return;
    if (loopEnd) timer_ = StartRoutine(Timer());
    const float seconds = engine::Time::Frame();
    lamp->intensity = intensity_ = SmoothStep(intensity_, targetIntensity_, seconds * intens_Speed);
    lamp->range = range_ = SmoothStep(range_, targetRange_, seconds * range_Speed);
    lamp->color = col_Main = Blend(col_Main, targetColor_, seconds * col_Speed);
}

}  // namespace game
