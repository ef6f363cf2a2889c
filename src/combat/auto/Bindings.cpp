/*
 * Ties C++ members of the auto battle, the pick-up and the potion checks to the names under which
 * scripts reach them. The strings are the contract with the scripts: a C++ member can be renamed
 * freely as long as its string stays, whereas a changed string breaks the scripts that use it.
 */
#include "combat/auto/Bindings.h"

#include "combat/auto/AutoBattleMgr.h"
#include "combat/auto/AutoCheckerFacade.h"
#include "combat/auto/AutoCheckerStatus.h"
#include "combat/auto/FetchItemManager.h"
#include "control/player/PlayerMoveControl.h"
#include "engine/lua/Describe.h"

namespace game {

namespace {

// Lets the public data member be described through a function, like the other properties. It
// returns a const reference, so the map is not copied here.
const std::map<int, std::vector<int>>& AnnouncedDrops(FetchItemManager& fetch) {
    return fetch.mFetchItemSoundDic;
}

}  // namespace

void DescribeCombatAutoBattle() {
    using engine::Describe;
    using Battle = AutoBattleMgr;
    // `Instance` is the static entry point, and the other members are described as belonging to
    // the object that it returns.
    Describe<Battle>("AutoBattleMgr")
        .StaticProperty<&Battle::Instance>("Instance")
        .Property<&Battle::AutoBattleState>("AutoBattleState")
        .Property<&Battle::AutoBattleInManual>("AutoBattleInManual")
        .Property<&Battle::IsNemesisConfirmed>("IsNemesisConfirmed")
        .Property<&Battle::CanAutoOperation>("CanAutoOperation")
        .Property<&Battle::CurInChanging>("CurInChanging")
        .Property<&Battle::isBeforeAutoBattle>("isBeforeAutoBattle")
        .Method<&Battle::InitManager>("InitManager")
        .Method<&Battle::clearWork>("clearWork")
        .Method<&Battle::Dispose>("Dispose")
        .Method<&Battle::ChangeAutoState>("ChangeAutoState")
        .Method<&Battle::ChangeAutoBattleState>("ChangeAutoBattleState")
        .Method<&Battle::ChangeAutoBattleManualState>("ChangeAutoBattleManualState")
        .Method<&Battle::SyncAutoCheck>("SyncAutoCheck")
        .Method<&Battle::CanHandleAutoBattle>("CanHandleAutoBattle")
        .Method<&Battle::CanHandleNemesis>("CanHandleNemesis")
        .Method<&Battle::SetNemesisState>("SetNemesisState")
        .Method<&Battle::SelectNearestTarget>("SelectNearestTarget")
        .Method<&Battle::AddStateChangeListener>("AddStateChangeListener")
        .Method<&Battle::RmvStateChangeListener>("RmvStateChangeListener")
        .Method<&Battle::SetAutoUseSkill>("SetAutoUseSkill");
    // No method is described for this class, just state to read. Drops enter the queue through the
    // event that `OnNeedFetchItemGet` handles.
    Describe<FetchItemManager>("FetchItemManager")
        .StaticProperty<&FetchItemManager::Instance>("Instance")
        .Property<&FetchItemManager::RemainFetchCount>("RemainFetchCount")
        .Property<&FetchItemManager::CurInFetchMode>("CurInFetchMode")
        .Property<&AnnouncedDrops>("mFetchItemSoundDic");
    // Of the four settings only the two ratios are described, since the C++ callbacks test the two
    // switches themselves.
    Describe<AutoCheckerStatus>("AutoCheckerStatus")
        .Extends<GhostComp>()
        .StaticProperty<&AutoCheckerStatus::AutoUseHPRecovery>("AutoUseHPRecovery")
        .StaticProperty<&AutoCheckerStatus::AutoUseMPRecovery>("AutoUseMPRecovery");
    // The -1 corresponds to `eid`, the last parameter, where it selects the local player.
    Describe<AutoCheckerFacade>("AutoCheckerFacade")
        .Static<&AutoCheckerFacade::SetMedicineTimeCountDown>("SetMedicineTimeCountDown", -1)
        .Static<&AutoCheckerFacade::GetItemCDTimeByType>("GetItemCDTimeByType");
}

}  // namespace game
