#include "control/targeting/AutoSelectTarget.h"

#include "actor/BasicInfoFacade.h"
#include "actor/GhostBase.h"
#include "actor/registry/GhostMgr.h"
#include "combat/auto/AutoBattleMgr.h"
#include "combat/quests/HandleQuestMgr.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/base/Time.h"
#include "script/lua/ScriptCalls.h"
#include "script/mediators/LuaFindTargetMediator.h"
#include "script/queries/FuncIdDefine.h"

namespace game {

void AutoSelectTarget::OnUpdate() {
    if (TimeCountComp() && Ghost() != nullptr && NeedFindNewTarget()) SetNearestTarget();
}

bool AutoSelectTarget::TimeCountComp() {
    const bool isDue = secondsToCheck_ <= 0;
    secondsToCheck_ = isDue ? CycleTime : secondsToCheck_ - engine::Time::Frame();
    return isDue;
}

Ghost* AutoSelectTarget::cacheTarget() {
    return Ghost() != nullptr ? Ghost()->m_Target() : nullptr;
}

void AutoSelectTarget::SetTarget(engine::SceneObject* target) {
    const game::Ghost* current = cacheTarget();
    if (target != (current != nullptr ? &current->Owner() : nullptr)) onTarget_(target);
}

void AutoSelectTarget::SetNearestTarget() {
    const GhostBase* nearest = LuaFindTargetMediator::AutoNearestGhost();
    SetTarget(nearest != nullptr ? &nearest->Owner() : nullptr);
}

void AutoSelectTarget::TabSelectGhost() {
    if (const GhostBase* next = LuaFindTargetMediator::TabSelectGhost()) SetTarget(&next->Owner());
}

bool AutoSelectTarget::NeedFindNewTarget() {
    game::Ghost* target = cacheTarget();
    if (target == nullptr) return true;
    if (!target->CheckCanBeTarget() || !BasicInfoFacade::CheckIsAlive(target)) return true;
    const float distance =
        glm::distance(Ghost()->GetTransform().Position(), target->GetTransform().Position());
    if (distance > Ghost()->GetFindTargetRange()) return true;
    if (AutoBattleMgr::Instance().CanAutoOperation() && !target->CheckCanBeAttack()) return true;

    const std::optional<int> wanted = HandleQuestMgr::Instance().KillMonsterStaticID();
    return wanted && *wanted != target->GetStaticID() &&
           GhostMgr::Instance().CheckHasGhostBySid(*wanted, GhostType::GHOST_TYPE_MONSTER);
}

bool AutoSelectTarget::CheckOtherTargetAutoSel(game::Ghost* ghost) {
    if (ghost == nullptr) return false;
    const PlayerInfoMgr& player = PlayerInfoMgr::Instance();
    const std::int64_t mode = player.getEntityPAttr(FuncIdDefine::EP_attr_pkmode.Get());
    if (mode == FuncIdDefine::PK_Mode_Peace.Get()) return false;
    if (mode == FuncIdDefine::PK_Mode_Any.Get() || mode == FuncIdDefine::PK_Mode_Server.Get()) {
        return true;
    }
    const auto shares = [&](const FuncId& group) {
        const std::int64_t own = player.getEntityPAttr(group.Get());
        return own != 0 && own == ghost->GetEntityProp(group);
    };
    return mode == FuncIdDefine::PK_Mode_QiangZhi.Get() && !shares(FuncIdDefine::EP_attr_team_id) &&
           !shares(FuncIdDefine::EP_attr_guild_id);
}

}  // namespace game
