/*
 * Drives a timed change from start to end for subclasses that read and write the property. Begin
 * clears the values and state of an earlier run, AddInfo then fills the table, and the first
 * OnFrame calls Start, which lets OnStart read it. From then on each frame adds time, turns it
 * into a progress from 0 to 1 and hands that to SetValue. A full pass goes to EndPass, which
 * loops, turns back or ends; an ended tween is disabled or destroyed in its next OnFrame.
 */
#include "ui/framework/motion/MyTween.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <utility>

#include "core/util/Debuger.h"
#include "engine/base/Time.h"
#include "engine/tween/Ease.h"
#include "script/extensions/VeltExtend.h"

namespace game {

using engine::Color;
using engine::Ease;
using engine::Quaternion;
using engine::Vector2;
using engine::Vector3;

namespace {

// Its place in kEases is taken by Ease::Unset, which keeps the later curves at their numbers; the
// spring is picked before the table is indexed.
constexpr int kSpring = 22;

// By their numbers; the spring is no curve of the engine.
constexpr std::array kEases = {
    Ease::InQuad,      Ease::OutQuad,     Ease::InOutQuad, Ease::InCubic,    Ease::OutCubic,
    Ease::InOutCubic,  Ease::InQuart,     Ease::OutQuart,  Ease::InOutQuart, Ease::InQuint,
    Ease::OutQuint,    Ease::InOutQuint,  Ease::InSine,    Ease::OutSine,    Ease::InOutSine,
    Ease::InExpo,      Ease::OutExpo,     Ease::InOutExpo, Ease::InCirc,     Ease::OutCirc,
    Ease::InOutCirc,   Ease::Linear,      Ease::Unset,     Ease::InBounce,   Ease::OutBounce,
    Ease::InOutBounce, Ease::InBack,      Ease::OutBack,   Ease::InOutBack,  Ease::InElastic,
    Ease::OutElastic,  Ease::InOutElastic};

/// Swings beyond the end, less and less.
float Spring(float t) {
    // Both terms vanish at t = 0, and at t = 1 the swing and the last factor drop out, so the
    // curve runs from 0 to 1. At t = 0.5 it is already at about 1.05.
    const float swing = std::sin(t * std::numbers::pi_v<float> * (0.2f + 2.5f * t * t * t));
    return (swing * std::pow(1 - t, 2.2f) + t) * (1 + 1.2f * (1 - t));
}

}  // namespace

float MyTween::Easing::operator()(float start, float end, float t) const {
    const float progress = easeType_ == kSpring
                               ? Spring(t)
                               : engine::Evaluate(kEases[static_cast<std::size_t>(easeType_)], t);
    // Not clamped, so a curve above 1 overshoots: from 2 to 4, a progress of 1.05 gives 4.1.
    return start + (end - start) * progress;
}

Color MyTween::EaseColor(const Easing& ease, float f, const Color& start, const Color& end) {
    return {ease(start.r, end.r, f), ease(start.g, end.g, f), ease(start.b, end.b, f),
            ease(start.a, end.a, f)};
}

Vector2 MyTween::EaseVector2(const Easing& ease, float f, Vector2 start, Vector2 end) {
    return start + (end - start) * ease(0, 1, f);
}

Vector3 MyTween::EaseVector3(const Easing& ease, float f, Vector3 start, Vector3 end) {
    return start + (end - start) * ease(0, 1, f);
}

Quaternion MyTween::EaseQuaternion(const Easing& ease, float f, const Quaternion& start,
                                   const Quaternion& end) {
    return start + (end - start) * ease(0, 1, f);
}

bool MyTween::CheckEase(int easeType) {
    if (Easing::Has(easeType)) return true;
    Debuger::LogErrorFormat("[MyTween]初始化失败！,无法找到对应 EasingFunction! => easeType={0}",
                            easeType);
    return false;
}

void MyTween::Begin(float seconds, int easeType, LoopType loopType) {
    table_.clear();
    ease_ = Easing(easeType);
    loopType_ = loopType;
    changeTime_ = seconds;
    if (Init()) return;
    Debuger::LogError("[MyTween]初始化失败！");
    isOver_ = true;
}

bool MyTween::Init() {
    executeCount_ = -1;
    passes_ = 0;
    action_ = nullptr;
    hasStarted_ = false;
    isOver_ = false;
    isForward_ = true;
    // OnFrame disables an ended tween, so a relaunch has to enable it again.
    SetEnabled(true);
    return true;
}

const engine::Value& MyTween::InfoValue(const std::string& name) const {
    const auto found = table_.find(name);
    if (found == table_.end()) throw engine::BadValue("missing \"" + name + "\"");
    return found->second;
}

MyTween* MyTween::AddInfo(const engine::ValueList& args) {
    if (args.size() % 2 != 0) {
        Debuger::LogErrorFormat("[MyTween]信息表长度错误！=> Length={0}", args.size());
        return this;
    }
    for (std::size_t i = 0; i < args.size(); i += 2) {
        // Pairs before a repeated name stay in the table, and the exception reaches the caller of
        // AddInfo.
        if (!table_.try_emplace(args[i].Text(), args[i + 1]).second) {
            throw engine::BadValue("\"" + args[i].Text() + "\" is given twice");
        }
    }
    return this;
}

MyTween* MyTween::AddAction(engine::Action action) {
    action_ = std::move(action);
    return this;
}

MyTween* MyTween::SetExecuteCount(int count) {
    executeCount_ = count;
    return this;
}

bool MyTween::Start() {
    hasStarted_ = true;
    runningTime_ = 0;
    try {
        OnStart();
        return true;
    } catch (const std::exception& failure) {
        Debuger::LogErrorFormat("[MyTween]自定义动画初始化错误=>[{0}]{1}\n{2}", GetClass().Name(),
                                VeltExtend::EX_GetGameObjectPath(this), failure.what());
        isOver_ = true;
        return false;
    }
}

void MyTween::OnFrame() {
    if (isOver_) return OverDestroy() ? DestroyNow(this) : SetEnabled(false);
    if (!hasStarted_ && !Start()) return;
    switch (TweenTimeType()) {
        case ETweenTimeType::time:
            runningTime_ += engine::Time::Frame();
            break;
        case ETweenTimeType::fixedTime:
            runningTime_ += engine::Time::FixedStep();
            break;
        case ETweenTimeType::unscaledTime:
            runningTime_ += engine::Time::UnscaledFrame();
            break;
    }
    // A duration of 0 or less completes the pass at once. It is read after Start, since OnStart
    // may have changed it.
    const float progress = changeTime_ > 0 ? std::clamp(runningTime_ / changeTime_, 0.0f, 1.0f) : 1;
    SetValue(ease_, isForward_ ? progress : 1 - progress);
    if (progress >= 1) EndPass();
}

void MyTween::EndPass() {
    ++passes_;
    OnOnceOver();
    if (loopType_ == LoopType::None) return End();
    runningTime_ = 0;
    if (loopType_ == LoopType::PingPong) isForward_ = !isForward_;
    // Counts single passes, so a ping-pong with a count of 2 goes there and back once.
    if (executeCount_ > 0 && passes_ >= executeCount_) End();
}

void MyTween::End() {
    // Set before the callback, since a relaunch inside it clears the flag and must not be ended
    // again; action_ is emptied first so that a callback added there survives.
    isOver_ = true;
    std::exchange(action_, nullptr)();  // which may launch it again
}

}  // namespace game
