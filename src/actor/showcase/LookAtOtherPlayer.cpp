#include "actor/showcase/LookAtOtherPlayer.h"

#include <utility>

#include "actor/BasicInfoFacade.h"
#include "actor/Ghost.h"
#include "actor/registry/GhostMgr.h"
#include "control/player/PlayerDeriveFacade.h"
#include "core/util/Debuger.h"
#include "render/effects/EffectMgr.h"

namespace game {

namespace {

constexpr float kLift = 0.3f;

void DestroyEffect(engine::SceneObject* effect) {
    if (effect != nullptr && EffectMgr::Instance) EffectMgr::Instance->DestroyEffect(effect);
}

}  // namespace

void LookAtOtherPlayer::Init(const std::string& effect) {
    effectName_ = effect;
    ClearEffectInfo();
    if (PlayerDeriveFacade::GetGhostGameObject() == nullptr) Debuger::LogError("玩家obj不存在");
}

void LookAtOtherPlayer::OnFrame() {
    Ghost* player = PlayerDeriveFacade::GetPlayerGhost();
    if (effectName_.empty() || player == nullptr) return;
    if (!BasicInfoFacade::CheckIsAlive(player)) return ClearEffectInfo();
    for (const auto& other : GhostMgr::Instance().GetGhostsByType(GhostType::GHOST_TYPE_PLAYER)) {
        if (other && other.get() != player && !other->CheckGhostState(GhostStateType::Offline))
            PointAt(*player, *other);
    }
    for (auto at = pointers_.begin(); at != pointers_.end();) {
        if (std::exchange(at->second.isWanted, false)) {
            ++at;
        } else {
            DestroyEffect(at->second.effect.get());
            at = pointers_.erase(at);
        }
    }
}

void LookAtOtherPlayer::PointAt(const Ghost& player, const Ghost& other) {
    Pointer& pointer = pointers_[other.EID];
    pointer.isWanted = true;
    if (!pointer.effect) {
        EffectMgr::Instance->PlayEffect(
            effectName_, &player.Owner(), /*isOtherEffects=*/true, /*castTime=*/0,
            EffectCallback::Closure(
                [self = engine::Handle(this), eid = other.EID](engine::SceneObject* effect, int) {
                    self ? self->OnEffectLoaded(effect, eid) : DestroyEffect(effect);
                }));
    }
    if (!pointer.effect) return;
    engine::Transform& place = pointer.effect->GetTransform();
    place.SetPosition(player.GetTransform().Position() + engine::Vector3(0, kLift, 0));
    place.LookAt(other.GetTransform().Position());
}

void LookAtOtherPlayer::OnEffectLoaded(engine::SceneObject* effect, int eid) {
    if (effect == nullptr) return;
    const auto pointer = pointers_.find(eid);
    DestroyEffect(pointer == pointers_.end() ? effect
                                             : std::exchange(pointer->second.effect, effect).get());
}

void LookAtOtherPlayer::ClearEffectInfo() {
    for (const auto& [eid, pointer] : std::exchange(pointers_, {}))
        DestroyEffect(pointer.effect.get());
}

}  // namespace game
