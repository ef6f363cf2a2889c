#pragma once

#include <map>
#include <string>

#include "engine/base/Value.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// Moves one property of its object from where it is to an end value, a little in each frame. An
/// object has at most one tween of a kind; when it is launched again it starts anew and forgets
/// what it was to do at its end.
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
    /// Without its end.
    template <class T>
    static void Stop(const engine::SceneObject& obj) {
        engine::Destroy(obj.Get<T>());
    }

    /// Names and their values in turn. A name that is there already is an error.
    MyTween* AddInfo(const engine::ValueList& args);
    MyTween* AddAction(engine::Action action);
    /// After how many passes a looping tween ends; 0 and less is never.
    MyTween* SetExecuteCount(int count);

    void OnFrame() override;

protected:
    virtual ETweenTimeType TweenTimeType() const { return ETweenTimeType::time; }
    /// Reads where it starts and ends. What it throws is logged and ends the tween.
    virtual void OnStart() = 0;
    /// `f` is the part of the way, from 0 to 1.
    virtual void SetValue(const Easing& ease, float f) = 0;
    virtual void OnOnceOver() {}

    /// Throws when there is no such value of exactly that kind.
    template <class T>
    T Info(const std::string& name) const {
        const auto found = table_.find(name);
        const T* value = found != table_.end() ? found->second.template If<T>() : nullptr;
        if (value == nullptr) throw engine::BadValue("missing \"" + name + "\"");
        return *value;
    }

private:
    static bool CheckEase(int easeType);
    void Begin(float seconds, int easeType, LoopType loopType);
    bool Start();
    void EndPass();
    void End();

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
