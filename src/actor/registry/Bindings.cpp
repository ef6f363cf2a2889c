#include "actor/registry/Bindings.h"

#include "actor/GhostBase.h"
#include "actor/anim/AnimatorHelper.h"
#include "actor/registry/GhostCache.h"
#include "actor/registry/GhostCacheMgr.h"
#include "actor/registry/GhostMgr.h"
#include "actor/registry/GhostModelHide.h"
#include "control/player/PlayerMoveControl.h"
#include "engine/draw/assets/Material.h"
#include "engine/lua/Describe.h"
#include "net/messages/MsgPacket.h"
#include "script/lua/LuaComponent.h"

namespace game {

namespace {

using Visit = engine::Delegate<void(Ghost*)>;
using Ghosts = std::vector<engine::Handle<Ghost>>;
using HashOfItems = KeptTable<&GhostMgr::itemEidHash>;

/// A copy of the registry: a table of actors by entity id for each kind.
std::shared_ptr<engine::LuaTable> RegistryTable(const GhostMgr& actors) {
    const auto kinds = LuaComponent::luaEnv().NewTable();
    for (const GhostRegistry::Kind& kind : actors.m_Ghosts().Kinds()) {
        const auto byEid = LuaComponent::luaEnv().NewTable();
        for (const auto& [eid, ghost] : kind.byEid) byEid->Set(eid, ghost);
        kinds->Set(static_cast<std::int32_t>(kind.type), byEid);
    }
    return kinds;
}

/// Nil for a kind of which there has been no actor in this scene.
std::optional<Ghosts> GhostsByType(const GhostMgr& actors, GhostType type) {
    if (actors.m_Ghosts().FindKind(type) == nullptr) return std::nullopt;
    return actors.GetGhostsByType(type);
}

std::shared_ptr<AnimatorHelper> AnimatorHelperOf(GhostMgr& actors, std::int32_t eid) {
    const Ghost* ghost = actors.GetGhost(eid);
    return ghost != nullptr ? ghost->m_AnimatorHelper : nullptr;
}

void SetProperty(GhostMgr& actors, std::int32_t eid, std::int32_t key, std::int64_t value) {
    actors.UpdateGhostEffectByID(eid, key, value);
}

void SetTextProperty(GhostMgr& actors, std::int32_t eid, std::int32_t key,
                     const std::string& text) {
    actors.UpdateGhostEffectByID(eid, key, text);
}

void DescribeManager() {
    engine::Describe<GhostMgr>("GhostMgr")
        .StaticProperty<&GhostMgr::Instance>("Instance")
        .StaticProperty<&GhostMgr::PlayerEid>("PlayerEid")
        .StaticProperty<&GhostMgr::IsHidePlayer>("IsHidePlayer")
        .StaticProperty<&GhostMgr::IsHideMonster>("IsHideMonster")
        .Static<&GhostMgr::SetPlayerEid>("SetPlayerEid")
        .Field<&GhostMgr::m_MaterialCorpseDissolve>("m_MaterialCorpseDissolve")
        .Field<&GhostMgr::m_AttackTargetIndicator>("m_AttackTargetIndicator")
        .Property<&GhostMgr::Player>("Player")
        .Property<&GhostMgr::PlayerDerive>("PlayerDerive")
        .Property<&HashOfItems::Get, &HashOfItems::Set>("itemEidHash")
        .Property<&GhostMgr::actionFetch>("actionFetch")
        .Property<&RegistryTable>("m_Ghosts")
        .Method<&GhostsByType>("GetGhostsByType")
        .Method<&GhostMgr::ForeachGhost<Visit>>("ForeachGhost")
        .Method<&GhostMgr::ForeachGhostWithType<Visit>>("ForeachGhostWithType")
        .Method<&GhostMgr::ForeachGhostWithoutPlayer<Visit>>("ForeachGhostWithoutPlayer")
        .Method<&GhostMgr::ForeachGhostWithTypeWithoutPlayer<Visit>>(
            "ForeachGhostWithTypeWithoutPlayer")
        .Method<&SetProperty>("UpdateGhostEffectByID")
        .Method<&SetTextProperty>("UpdateGhostEffectByID")
        .Method<&AnimatorHelperOf>("GetAnimarorHelperByEid")
        .Method<&GhostMgr::HandleMessage_MC_Scene>("HandleMessage_MC_Scene")
        .Method<&GhostMgr::HandleMessage_MC_Quest>("HandleMessage_MC_Quest")
        .Method<&GhostMgr::GetGhost>("GetGhost")
        .Method<&GhostMgr::GetGhostByID>("GetGhostByID")
        .Method<&GhostMgr::GetGhostWithType>("GetGhostWithType")
        .Method<&GhostMgr::GetGhostBaseByID>("GetGhostBaseByID")
        .Method<&GhostMgr::GetGhostObjByID>("GetGhostObjByID")
        .Method<&GhostMgr::GetGhosts>("GetGhosts")
        .Method<&GhostMgr::CheckHasGhostBySid>("CheckHasGhostBySid")
        .Method<&GhostMgr::IsGhostMonster>("IsGhostMonster")
        .Method<&GhostMgr::CheckGhostIsPet>("CheckGhostIsPet")
        .Method<&GhostMgr::AddGhost>("AddGhost")
        .Method<&GhostMgr::RemoveGhost>("RemoveGhost")
        .Method<&GhostMgr::DelGhost>("DelGhost")
        .Method<&GhostMgr::RemoveGhostWithType>("RemoveGhostWithType")
        .Method<&GhostMgr::JustRemoveGhost>("JustRemoveGhost")
        .Method<&GhostMgr::ClearAllGhost>("ClearAllGhost")
        .Method<&GhostMgr::clear>("clear")
        .Method<&GhostMgr::updateGhostPosY>("updateGhostPosY")
        .Method<&GhostMgr::SetMapMeetNPCNotify>("SetMapMeetNPCNotify")
        .Method<&GhostMgr::CreateFlyingObj>("CreateFlyingObj")
        .Method<&GhostMgr::RefreshNpcTaskState>("RefreshNpcTaskState")
        .Method<&GhostMgr::SetFlyNumberInfo>("SetFlyNumberInfo")
        .Method<&GhostMgr::GetFlyNumberInfo>("GetFlyNumberInfo")
        .Method<&GhostMgr::SetVisiblePlayer>("SetVisiblePlayer")
        .Method<&GhostMgr::SetVisibleMonster>("SetVisibleMonster")
        .Method<&GhostMgr::SetOtherEffectsVisibility>("SetOtherEffectsVisibility")
        .Method<&GhostMgr::AddToOtherEffects>("AddToOtherEffects")
        .Method<&GhostMgr::RemoveFromOtherEffects>("RemoveFromOtherEffects")
        .Method<&GhostMgr::GetGhostShowModel>("GetGhostShowModel")
        .Method<&GhostMgr::FlyQuest>("FlyQuest")
        .Method<&GhostMgr::onSubmitQuest>("onSubmitQuest")
        .Method<&GhostMgr::CheckShowFly>("CheckShowFly")
        .Method<&GhostMgr::CheckDiamondToFly>("CheckDiamondToFly")
        .Method<&GhostMgr::IsSameTargetPos>("IsSameTargetPos")
        .Method<&GhostMgr::FindBestMonsterID>("FindBestMonsterID")
        .Method<&GhostMgr::gotoBestMonsterPosByLvlAndDef>("gotoBestMonsterPosByLvlAndDef");
}

}  // namespace

void DescribeActorRegistry() {
    DescribeManager();
    engine::Describe<GhostCacheMgr>("GhostCacheMgr")
        .StaticProperty<&GhostCacheMgr::Instance>("Instance")
        .Method<&GhostCacheMgr::Count>("Count")
        .Method<&GhostCacheMgr::Clear>("Clear");
    engine::Describe<GhostCache>("GhostCache")
        .Extends<GhostComp>()
        .Method<&GhostCache::PushCache>("PushCache")
        .Method<&GhostCache::PopCache>("PopCache");
    engine::Describe<GhostCacheFacade>("GhostCacheFacade")
        .Static<&GhostCacheFacade::PushCache>("PushCache")
        .Static<&GhostCacheFacade::PopCache>("PopCache");
    engine::Describe<GhostModelHide>("GhostModelHide")
        .Extends<GhostComp>()
        .StaticProperty<&GhostModelHide::AwayRange>("AwayRange")
        .StaticProperty<&GhostModelHide::m_maxMonsterActiveCount>("m_maxMonsterActiveCount")
        .StaticProperty<&GhostModelHide::m_maxPlayerActiveCount>("m_maxPlayerActiveCount")
        .Method<&GhostModelHide::CheckOtherTargetAutoSel>("CheckOtherTargetAutoSel")
        .Method<&GhostModelHide::inSameTeam>("inSameTeam")
        .Method<&GhostModelHide::inSameGuild>("inSameGuild");
    engine::Describe<GhostModelHideFacade>("GhostModelHideFacade")
        .Static<GhostModelHideFacade::setMonsterMaxCount>("setMonsterMaxCount")
        .Static<GhostModelHideFacade::setMonsterMaxDistance>("setMonsterMaxDistance")
        .Static<GhostModelHideFacade::setPlayerMaxCount>("setPlayerMaxCount");
}

}  // namespace game
