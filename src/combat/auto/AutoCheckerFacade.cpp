/*
 * Each static call looks up one actor's checker anew and forwards to it, so no pointer is kept
 * beyond the call.
 */
#include "combat/auto/AutoCheckerFacade.h"

#include "actor/Ghost.h"
#include "actor/registry/GhostMgr.h"
#include "combat/auto/AutoCheckerStatus.h"

namespace game {

namespace {

constexpr int kLocalPlayer = -1;

// Null when no such actor is registered or it carries no checker, so both callers test the result
// before using it.
AutoCheckerStatus* CheckerOf(int eid) {
    const Ghost* ghost =
        GhostMgr::Instance().GetGhostByID(eid == kLocalPlayer ? GhostMgr::PlayerEid() : eid);
    return ghost != nullptr ? ghost->GetComp<AutoCheckerStatus>() : nullptr;
}

}  // namespace

void AutoCheckerFacade::SetMedicineTimeCountDown(int sid, int eid) {
    if (AutoCheckerStatus* checker = CheckerOf(eid)) checker->SetMedicineTimeCountDown(sid);
}

float AutoCheckerFacade::GetItemCDTimeByType(int type) {
    const AutoCheckerStatus* checker = CheckerOf(kLocalPlayer);
    return checker != nullptr ? checker->GetItemCDTimeByType(type) : -1;
}

}  // namespace game
