/*
 * Lets scripts play and query animations on two kinds of player: a `StateMachine` with named
 * states and a `ClipPlayer` with a list of clips. A missing player or clip mostly ends in a quiet
 * return or a length of 0. Clips that a `ClipPlayer` lacks are loaded from a bundle and added
 * under their name, so later calls find them there.
 */
#include "script/extensions/VeltExtend.h"

#include <fmt/format.h>

#include "core/time/TimersManager.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/anim/StateMachine.h"
#include "engine/base/Log.h"
#include "resource/bundles/ResourceManager.h"

namespace game::VeltExtend {

using engine::Clip;
using engine::ClipPlayer;
using engine::SceneObject;
using engine::StateMachine;

namespace {

// Sets the speed back to 1, since `Ex_StopAnim` may have left it at 0. Advancing by 0 makes the
// machine enter the state now, so that `Current` describes it right after.
void PlayNow(StateMachine& machine, const char* state) {
    machine.Play(state, 0);
    machine.speed = 1;
    machine.Advance(0);
}

void SetSpeed(SceneObject& obj, float speed) {
    if (auto* machine = obj.Get<StateMachine>()) machine->speed = speed;
}

Clip* FindClip(ClipPlayer& player, const std::string& name) {
    const ClipPlayer::State* state = player.Find(name);
    return state != nullptr ? state->clip.get() : nullptr;
}

/// From now on it plays when it is asked to.
void Take(ClipPlayer& player, Clip& clip, const std::string& name) {
    player.Add(&clip, name);
    player.defaultClip = &clip;
    player.playAutomatically = false;
}

}  // namespace

bool Ex_HasAnimClip(const StateMachine* anim, const std::string& clipName) {
    return anim != nullptr && anim->HasClip(clipName);
}

float Ex_HasAnimClipLength(const StateMachine* anim, const std::string& clipName) {
    if (anim == nullptr) return 0;
    for (const engine::Handle<Clip>& clip : anim->Clips()) {
        // Entries can be empty, hence the test before the name.
        if (clip && clip->Name() == clipName) return clip->length;
    }
    return 0;
}

void Ex_CullingType(StateMachine* anim, int val) {
    if (anim == nullptr || anim->Graph() == nullptr) return;
    // Checked before the cast, because a cast accepts any number; valid values run from 0 to
    // `Everything`.
    if (val < 0 || val > static_cast<int>(StateMachine::Culling::Everything)) {
        throw engine::BadValue(fmt::format("there is no culling {}", val));
    }
    anim->culling = static_cast<StateMachine::Culling>(val);
}

void Ex_PlayAction(SceneObject& obj, const std::string& clipName) {
    if (auto* machine = obj.Get<StateMachine>()) machine->Play(clipName);
}

void Ex_StopAnim(SceneObject& obj) { SetSpeed(obj, 0); }
void Ex_ContinueAnim(SceneObject& obj) { SetSpeed(obj, 1); }

void EX_SetAnimatorHelper(SceneObject* gameObject, const std::string& mAnimIdleCountTime,
                          StateMachine* mModelAnim) {
    if (gameObject == nullptr || mModelAnim == nullptr) return;
    const engine::Handle<TimersManager> timers(TimersManager::Instance());
    // Drops the timer of an earlier call with this key, which would otherwise cut the new "idle2"
    // short.
    timers->Destroy(mAnimIdleCountTime);
    PlayNow(*mModelAnim, "idle2");
    const float length = mModelAnim->Current().length;
    // Without a length there is nothing to wait for, and the model stays in "idle2".
    if (length <= 0) return;
    timers->AddTimer(mAnimIdleCountTime, length,
                     engine::Action::Closure(
                         [timers, key = mAnimIdleCountTime, machine = engine::Handle(mModelAnim)] {
                             // The model may be gone when the timer fires; the timer is removed
                             // either way.
                             if (machine) PlayNow(*machine, "idle");
                             timers->Destroy(key);
                         }));
}

void EX_PlayAnimationClip(SceneObject* obj, const Text& anim) {
    if (obj == nullptr || !anim || anim->empty()) return;
    auto& player = obj->GetOrAdd<ClipPlayer>();
    // Only the first call for a name loads the clip.
    if (FindClip(player, *anim) == nullptr) {
        auto* clip = ResourceManager::Instance().LoadBundle<Clip>(
            "ResFile/" + *anim, /*isHotRes=*/true, /*isCompUnload=*/false);
        if (clip == nullptr) return;
        Take(player, *clip, *anim);
    }
    player.Play(*anim);
}

void EX_PlayAnimationClipByName(ClipPlayer* animComp, const std::string& anim) {
    Clip* clip = animComp != nullptr ? FindClip(*animComp, anim) : nullptr;
    if (clip == nullptr) return;
    // Adds a clip that is already there in order to make it the default and turn off automatic
    // play.
    Take(*animComp, *clip, anim);
    animComp->Play(anim);
}

float Ex_HasAnimationClipLength(ClipPlayer* animComp, const std::string& clipName) {
    const Clip* clip = animComp != nullptr ? FindClip(*animComp, clipName) : nullptr;
    if (clip == nullptr) return 0;
    engine::Log::Info(fmt::format("clip==={}   {}", clipName, clip->length));
    return clip->length;
}

// Puts a comma after each name, the last one too: "walk" and "run" give "walk,run,".
std::string Ex_GetClipNames(const ClipPlayer* anim) {
    std::string names;
    if (anim == nullptr) return names;
    for (const ClipPlayer::State& state : anim->states) names += state.name + ",";
    return names;
}

}  // namespace game::VeltExtend
