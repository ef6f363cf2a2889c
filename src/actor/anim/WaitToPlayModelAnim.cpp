#include "actor/anim/WaitToPlayModelAnim.h"

#include <fmt/format.h>

#include "actor/anim/AnimatorHelper.h"
#include "core/time/TimeMgr.h"
#include "engine/scene/SceneObject.h"

namespace game {
namespace {

constexpr const char* kSwitchTimer = "WaitToPlayModelAnim";
constexpr const char* kReturnTimer = "RecoveryTimeEventName";
constexpr const char* kLeadInTimer = "WaitAnimOverEventName";

AnimatorHelper PlayerOf(const engine::Component& part) {
    return AnimatorHelper(part.Owner().Get<engine::StateMachine>());
}

}  // namespace

void WaitToPlayModelAnim::PlayAnim(const std::string& anim1, const std::string& anim2, float time,
                                   bool needRec) {
    if (!Play(anim1)) return;
    AnimChangeTime = time;
    animNameCurrent = anim1;
    animNameTarget = anim2;
    ScheduleSwitch(needRec);
}

void WaitToPlayModelAnim::WaitOneOverThenPlayAnim(const std::string& sanim,
                                                  const std::string& anim1,
                                                  const std::string& anim2, float time,
                                                  bool needRec) {
    if (!Play(sanim)) return;
    animNameCurrent = sanim;
    StartTimer(kLeadInTimer, ClipSeconds(),
               engine::Action::Closure([=, self = engine::Handle(this)] {
                   if (self) self->PlayAnim(anim1, anim2, time, needRec);
               }));
}

void WaitToPlayModelAnim::PlayAnim(const std::string& anim) { Play(anim); }

void WaitToPlayModelAnim::OnTimeCountDown(bool anim, bool rec) {
    Play(anim ? animNameTarget : animNameCurrent);
    TimeMgr::Instance().RmvTimeInterval(TimerName(kSwitchTimer));
    if (anim && rec) {
        StartTimer(kReturnTimer, ClipSeconds(),
                   engine::Action::To<&WaitToPlayModelAnim::OnAnimReset>(this));
    }
}

void WaitToPlayModelAnim::OnAnimReset() {
    TimeMgr::Instance().RmvTimeInterval(TimerName(kReturnTimer));
    Play(animNameCurrent);
    ScheduleSwitch(/*repeat=*/true);
}

void WaitToPlayModelAnim::OnDestroyed() {
    for (const char* timer : {kSwitchTimer, kReturnTimer, kLeadInTimer}) {
        TimeMgr::Instance().RmvTimeInterval(TimerName(timer));
    }
}

bool WaitToPlayModelAnim::Play(const std::string& clip) {
    AnimatorHelper player = PlayerOf(*this);
    player.ForcePlayClip(clip, 1, /*ignoreUpdate=*/false);
    return static_cast<bool>(player.animator);
}

float WaitToPlayModelAnim::ClipSeconds() const {
    return PlayerOf(*this).GetCurrentPlayClipLength();
}

std::string WaitToPlayModelAnim::TimerName(const char* timer) const {
    return fmt::format("{0}|{1}", timer, InstanceId());
}

void WaitToPlayModelAnim::StartTimer(const char* timer, float seconds, engine::Action action) {
    auto atEnd = TimeInterval::Closure(
        [action = std::move(action)](const std::string&, float) { action(); });
    TimeMgr::Instance().AddTimeInterval(TimerName(timer),
                                        TimerStruct::Once(seconds, std::move(atEnd)));
}

void WaitToPlayModelAnim::ScheduleSwitch(bool repeat) {
    StartTimer(kSwitchTimer, AnimChangeTime,
               engine::Action::Closure([self = engine::Handle(this), repeat] {
                   if (self) self->OnTimeCountDown(true, repeat);
               }));
}

void VeltExtend::EX_WaitToPlayModelAnim(engine::SceneObject* obj, const std::string& anim1,
                                        const std::string& anim2, float time, bool needRec) {
    if (obj != nullptr) obj->GetOrAdd<WaitToPlayModelAnim>().PlayAnim(anim1, anim2, time, needRec);
}

void VeltExtend::WaitOneOverThenPlayAnim(engine::SceneObject* obj, const std::string& sanim,
                                         const std::string& anim1, const std::string& anim2,
                                         float time, bool needRec) {
    if (obj == nullptr) return;
    obj->GetOrAdd<WaitToPlayModelAnim>().WaitOneOverThenPlayAnim(sanim, anim1, anim2, time,
                                                                 needRec);
}

}  // namespace game
