#include "actor/looks/HorseActionTrigger.h"

#include "audio/SoundManager.h"
#include "control/player/PlayerMoveControl.h"
#include "core/frame/GameStateMgr.h"
#include "data/player/PlayerInfoMgr.h"
#include "render/effects/EffectMgr.h"
#include "session/GameMain.h"

namespace game {

void HorseActionTrigger::OnStarted() {
    isMySelf = Owner().GetInParents<PlayerMoveControl>() != nullptr;
}

void HorseActionTrigger::OnSound(const std::string& soundId) {
    if (!isMySelf || GameStateMgr::getState() != GameState::InGame) return;
    if (const auto id = engine::ParseInt(soundId)) {
        SoundManager::Instance().PlaySound(*id, /*isMutual=*/false, /*type=*/1);
    }
    const engine::SceneObject* player = PlayerInfoMgr::Instance().mPlayer();
    if (player == nullptr || GameMain::Instance() == nullptr) return;
    EffectMgr::Instance->PlayEffect("Object/ef_zq_foot", &GameMain::Instance()->Owner(),
                                    player->GetTransform().Position(), engine::kNoRotation,
                                    engine::Vector3(1));
}

void HorseActionTrigger::OnEff(const std::string& effectPath) {
    if (!effPos || goEff || effectPath.empty()) return;
    const auto keep = [self = engine::Handle(this)](engine::SceneObject* effect, int) {
        if (!self || effect == nullptr) return;
        self->goEff = effect;
        effect->GetTransform().SetLocalRotation(engine::kNoRotation);
    };
    EffectMgr::Instance->PlayEffect(effectPath, effPos.get(), engine::Vector3(0),
                                    engine::kNoRotation, engine::Vector3(1),
                                    EffectCallback::Closure(keep));
}

}  // namespace game
