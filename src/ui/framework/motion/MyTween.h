#pragma once

#include <algorithm>
#include <map>
#include <string>

#include "engine/base/Value.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/World.h"

namespace game {

/// Moves one property of its object from where it is to an end value, a little in each frame. An
/// object has at most one tween of a kind; when it is launched again it starts anew and drops
/// its completion callback. MyTweenKinds.h has the kinds.
///
///     MyTween::Launch<AudioSourceTween>(&object, 2)->AddInfo({"volume", 0.5f});
///
/// It reads its values in the next frame, so they are given right after the launch.
class MyTween : public engine::Component {
public:
    enum class LoopType { None = 0, Loop = 1, PingPong = 2 };
    enum class ETweenTimeType { time = 0, fixedTime = 1, unscaledTime = 2 };

    static constexpr int kLinear = 21;

    /// One of the 32 curves, by its number.
    class Easing {
    public:
        explicit Easing(int easeType = kLinear) : easeType_(easeType) {}
        static bool Has(int easeType) { return easeType >= 0 && easeType < 32; }
        float operator()(float start, float end, float t) const;

    private:
        int easeType_;
    };

    /// Null without an object, and with a number that is no curve.
    template <class T>
    static T* Launch(engine::SceneObject* obj, float ChangeTime, int easeType = kLinear,
                     LoopType loopType = LoopType::None) {
        if (obj == nullptr || !CheckEase(easeType)) return nullptr;
        T& tween = obj->GetOrAdd<T>();
        tween.Begin(ChangeTime, easeType, loopType);
        return &tween;
    }
    template <class T>
    static T* Launch(engine::SceneObject* obj, float ChangeTime, LoopType loopType) {
        return Launch<T>(obj, ChangeTime, kLinear, loopType);
    }
    /// The completion callback is not called.
    template <class T>
    static void Stop(const engine::SceneObject& obj) {
        engine::DestroyNow(obj.Get<T>());
    }

    /// Whether the object carries that kind; without an object, whether one is active anywhere.
    template <class T>
    static bool HasTween(const engine::SceneObject* obj) {
        if (obj != nullptr) return obj->Get<T>() != nullptr;
        return std::ranges::any_of(engine::World::All<T>(),
                                   [](const auto& tween) { return tween->IsActive(); });
    }
    /// Has no effect.
    static void StopAll() {}

    // Each component is eased by itself; a quaternion is not normalised.
    static engine::Color EaseColor(const Easing& ease, float f, const engine::Color& start,
                                   const engine::Color& end);
    static engine::Vector2 EaseVector2(const Easing& ease, float f, engine::Vector2 start,
                                       engine::Vector2 end);
    static engine::Vector3 EaseVector3(const Easing& ease, float f, engine::Vector3 start,
                                       engine::Vector3 end);
    static engine::Quaternion EaseQuaternion(const Easing& ease, float f,
                                             const engine::Quaternion& start,
                                             const engine::Quaternion& end);

    /// Names and their values in turn. A name that is there already is an error.
    MyTween* AddInfo(const engine::ValueList& args);
    MyTween* AddAction(engine::Action action);
    /// After how many passes a looping tween ends; 0 and less is never.
    MyTween* SetExecuteCount(int count);

    void OnFrame() override;

protected:
    /// Whether an ended tween destroys its component instead of disabling it.
    virtual bool OverDestroy() const { return false; }
    /// Resets it for a launch; false ends it at once.
    virtual bool Init();
    virtual ETweenTimeType TweenTimeType() const { return ETweenTimeType::time; }
    /// Reads where it starts and ends. What it throws is logged and ends the tween.
    virtual void OnStart() = 0;
    /// `f` is the progress, from 0 to 1.
    virtual void SetValue(const Easing& ease, float f) = 0;
    virtual void OnOnceOver() {}
    virtual void End();

    /// Throws when there is no such value.
    const engine::Value& InfoValue(const std::string& name) const;
    /// Also throws for a value of another kind. Any number from a script counts as a float.
    template <class T>
    T Info(const std::string& name) const {
        const engine::Value& value = InfoValue(name);
        if constexpr (std::is_same_v<T, float>) {
            return value.Number<float>();
        } else {
            if (const T* exact = value.If<T>()) return *exact;
            throw engine::BadValue("\"" + name + "\" is of the wrong kind");
        }
    }
    template <class T>
    T InfoOr(const std::string& name, const T& absent) const {
        return table_.contains(name) ? Info<T>(name) : absent;
    }

    /// Seconds since the pass began.
    float RunningTime() const { return runningTime_; }
    void SetChangeTime(float seconds) { changeTime_ = seconds; }

private:
    static bool CheckEase(int easeType);
    void Begin(float seconds, int easeType, LoopType loopType);
    bool Start();
    void EndPass();

    Easing ease_;
    std::map<std::string, engine::Value> table_;
    engine::Action action_;
    LoopType loopType_ = LoopType::None;
    float changeTime_ = 0;
    float runningTime_ = 0;
    int executeCount_ = -1;
    int passes_ = 0;
    bool hasStarted_ = false;
    bool isOver_ = false;
    bool isForward_ = true;
};

}  // namespace game
