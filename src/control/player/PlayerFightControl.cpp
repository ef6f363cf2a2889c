#include "control/player/PlayerFightControl.h"

#include "actor/GhostBase.h"
#include "actor/anim/AnimatorDefine.h"
#include "actor/anim/AnimatorExtension.h"
#include "actor/bridge/GhostFlyingObjFacade.h"
#include "actor/looks/HorseInfoMgr.h"
#include "actor/registry/GhostMgr.h"
#include "combat/skills/SkillDataSheet.h"
#include "combat/skills/SkillProp.h"
#include "control/player/PlayerControlUtils.h"
#include "control/player/PlayerDeriveFacade.h"
#include "control/player/PlayerMoveControl.h"
#include "core/events/DataPacketPool.h"
#include "core/time/DelayedTaskMgr.h"
#include "core/util/Debuger.h"
#include "engine/base/Time.h"
#include "render/effects/EffectMgr.h"
#include "script/mediators/LuaSkillMediator.h"
#include "world/map/ClientAndServerCoordinateConverter.h"

namespace game {

namespace {

constexpr float kBossExtraReach = 1.25f;
/// A running target must be nearer by the way that it makes in so many frames.
constexpr float kLeadFrames = 10;

/// The packet holds the skill id and the link number.
void OnFlyingObjCreated(engine::SceneObject* object, int packet) {
    const PlayerMoveControl* player = PlayerFightControl::Control();
    GhostBase* projectile = object != nullptr ? object->Get<GhostBase>() : nullptr;
    if (player == nullptr || projectile == nullptr) return;
    projectile->SetRandomValue(DataPacketPool::GetShort(packet, 1));
    engine::Transform& transform = object->GetTransform();
    transform.SetPosition(PlayerControlUtils::Beyond(transform, player->m_fFlyingObjOffset, 0));
    DelayedTaskMgr::Instance().After(GhostFlyingObjFacade::GetFlyingObjLifeTime(projectile),
                                     [skillId = DataPacketPool::GetInt(packet, 0)] {
                                         PlayerFightControl::CreateAttackTgtEffect(skillId);
                                     });
}

void Launch(const std::string& effect, int skillId, std::int16_t step, engine::Vector3 end,
            int targetEid) {
    const PlayerMoveControl* player = PlayerFightControl::Control();
    if (player == nullptr) return;
    const int packet = DataPacketPool::newDataPacket();
    DataPacketPool::SetString(packet, effect);
    for (const float coordinate : {end.x, end.y, end.z}) {
        DataPacketPool::SetFloat(packet, coordinate);
    }
    DataPacketPool::SetGo(packet, &player->Owner());
    DataPacketPool::SetInt(packet, skillId);
    DataPacketPool::SetShort(packet, step);
    DataPacketPool::SetInt(packet, targetEid);
    GhostMgr::Instance().CreateFlyingObj(
        &player->Owner(), GhostMgr::FlyingObjCallback::To<&OnFlyingObjCreated>(), packet);
    DataPacketPool::destroyDataPacket(packet);
}

}  // namespace

PlayerMoveControl* PlayerFightControl::Control() { return GhostMgr::Instance().PlayerDerive(); }

int PlayerFightControl::IsInAttackRange(int skillID, engine::SceneObject* target) {
    if (target == nullptr) return 0;
    const int cells = SkillDataSheet::GetIntValue(skillID, "onGetSkillDistanceData");
    float reach = static_cast<float>(cells) * kUnitsPerCell;
    if (const GhostBase* actor = target->Get<GhostBase>()) {
        if (actor->ActionType == GhostActionType::Run) {
            reach -= actor->MoveSpeed() * engine::Time::Frame() * kLeadFrames;
        }
        if (actor->GhostType == GhostType::GHOST_TYPE_MG) reach += kBossExtraReach;
    }
    const engine::Vector3 position = target->GetTransform().Position();
    return PlayerDeriveFacade::DistanceWithPos(position, /*ignoney=*/true) < reach ? 1 : -1;
}

void PlayerFightControl::CheckSkillID() {
    PlayerMoveControl* player = Control();
    if (player == nullptr) return;
    int& position = player->curUseSkillPos;
    if (SkillProp::IsBasePosition(position)) {
        // The parameter holds the number of the attack clip that plays.
        const int played = AnimatorExtension::GetInteger(player, AnimatorDefine::Int_Attack);
        const int next = played < player->m_iTurboAttackMaxLimit ? position + played : position;
        if (SkillProp::IsBasePosition(next) && LuaSkillMediator::CheckSkillExistByPos(next)) {
            position = next;
        }
    }
    for (const int skillId : LuaSkillMediator::GetSkillList()) {
        if (LuaSkillMediator::GetSkillPosBySid(skillId) != position) continue;
        player->m_iCurSkillID = skillId;
        break;
    }
}

void PlayerFightControl::playAction(GhostActionType type) {
    PlayerMoveControl* player = Control();
    if (player == nullptr) return;
    if (type == GhostActionType::Run || type == GhostActionType::Idle) {
        HorseInfoMgr::Instance().PlayerHorseAnim(player->EID, type);
    }
}

void PlayerFightControl::CreateAttackSrcEffect() {
    PlayerMoveControl* player = Control();
    if (player == nullptr) return;
    const int skillId = player->GetCurSkillID();
    const float speed = player->m_fAttackSpeedRatio;
    const std::string& effect = SkillDataSheet::GetStringValue(skillId, "onGetSkillEffectSrcData");
    if (!effect.empty()) {
        const auto setSpeed = EffectCallback::Closure([speed](engine::SceneObject* loaded, int) {
            EffectMgr::Instance->SetEffectPlayingSpeedRatio(loaded, speed);
        });
        const auto keep = EffectListCallback::Closure([](const EffectList& loaded) {
            if (PlayerMoveControl* owner = Control()) owner->m_ComboAttackEffect = *loaded;
        });
        EffectMgr::Instance->PlayEffect(effect, &player->Owner(), /*isOtherEffects=*/false,
                                        /*castTime=*/0, setSpeed, 0, keep);
    }
    const std::string& shake = SkillDataSheet::GetStringValue(skillId, "onGetSkillShakeData");
    if (!shake.empty()) player->Shake(shake, speed);
}

void PlayerFightControl::CreateAttackTgtEffect(int skillID) {
    const PlayerMoveControl* player = Control();
    const std::string& effect = SkillDataSheet::GetStringValue(skillID, "onGetSkillEffectTgtData");
    if (player == nullptr || effect.empty()) return;
    EffectMgr::Instance->PlayEffect(
        effect, player->mTarget() != nullptr ? player->mTarget() : &player->Owner());
}

void PlayerFightControl::CreateFlyingObj(const std::string& flyingObjName, int skillID,
                                         std::int16_t rand, engine::Vector3 endPos, int targetEid) {
    if (Control() == nullptr) return;
    const auto entries = SyntaxParser::ParseEffect(flyingObjName);
    if (entries.size() != 1) {
        Debuger::LogError("飞行道具不能为多个特效！这里将只取第一个，后面的特效予以忽略！");
    }
    if (entries.empty() || entries.front().name.empty()) return;
    const auto launch = [=, name = entries.front().name] {
        Launch(name, skillID, rand, endPos, targetEid);
    };
    if (entries.front().deltaTime <= 0) return launch();
    DelayedTaskMgr::Instance().After(entries.front().deltaTime, launch);
}

}  // namespace game
