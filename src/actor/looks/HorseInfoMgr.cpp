#include "actor/looks/HorseInfoMgr.h"

#include "actor/Ghost.h"
#include "actor/looks/HorseInfo.h"
#include "actor/registry/GhostMgr.h"
#include "control/player/PlayerControlUtils.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "script/queries/FuncIdDefine.h"

namespace game {

HorseInfoMgr::HorseInfoMgr() = default;

HorseInfoMgr::~HorseInfoMgr() = default;

void HorseInfoMgr::HandleEvent(bool state) {
    constexpr int kEvent = EventNameDefine::EVENT_GHOST_ENTITY_PROP_CHANGED;
    const auto handler = EventHandler3::To<&HorseInfoMgr::OnEntityPAttrChange>(this);
    if (state) {
        EventManager::Instance().RegistEvent(kEvent, "HorseInfoMgr", handler);
    } else {
        EventManager::Instance().RemoveEvent(kEvent, "HorseInfoMgr", handler);
    }
}

// Records are deleted later, since one may be in the middle of a call to the scripts.
void HorseInfoMgr::clear() {
    for (auto& [eid, record] : riders_) engine::DeleteLater(std::move(record));
    riders_.clear();
}

void HorseInfoMgr::ClearHorseInfo(int eid) {
    auto entry = riders_.extract(eid);
    if (!entry) return;
    entry.mapped()->SetRideState(-1);
    engine::DeleteLater(std::move(entry.mapped()));
}

HorseInfo* HorseInfoMgr::Find(int eid) {
    Ghost* rider = eid > 0 ? GhostMgr::Instance().GetGhostByID(eid) : nullptr;
    if (rider == nullptr || rider->GhostType != GhostType::GHOST_TYPE_PLAYER) return nullptr;
    const auto known = riders_.find(eid);
    if (known != riders_.end() && known->second->Rider() == rider) return known->second.get();

    // A record belongs to an actor, not to its id: a player who comes back into view starts anew,
    // and the local player keeps its mount under a new id.
    std::unique_ptr<HorseInfo> record;
    for (auto at = riders_.begin(); at != riders_.end();) {
        const Ghost* other = at->second->Rider();
        if (other == rider) {
            record = std::move(at->second);
        } else if (other == nullptr || at->first == eid) {
            engine::DeleteLater(std::move(at->second));
        }
        at = at->second ? std::next(at) : riders_.erase(at);
    }
    if (!record) record = std::make_unique<HorseInfo>(*rider);
    return (riders_[eid] = std::move(record)).get();
}

void HorseInfoMgr::InitHorseInfo(int eid) {
    if (HorseInfo* record = Find(eid)) record->InitData();
}

bool HorseInfoMgr::GetRideState(int eid) {
    const HorseInfo* record = Find(eid);
    return record != nullptr && record->RideState();
}

std::int64_t HorseInfoMgr::GetUseHorseId(int eid) {
    const HorseInfo* record = Find(eid);
    return record != nullptr ? record->UseModelIdx() : 0;
}

engine::SceneObject* HorseInfoMgr::GetRiseHorseModel(int eid) {
    const HorseInfo* record = Find(eid);
    return record != nullptr ? record->HorseModel() : nullptr;
}

bool HorseInfoMgr::GetRiseModelShowState(int eid) {
    const HorseInfo* record = Find(eid);
    return record != nullptr && record->RideShowState();
}

float HorseInfoMgr::GetRidePosLocalHeight(int eid) {
    HorseInfo* record = Find(eid);
    return record != nullptr ? record->RidePosLocalHeight() : 0;
}

bool HorseInfoMgr::CheckRiderInChangeState(int eid) {
    const HorseInfo* record = Find(eid == -1 ? GhostMgr::PlayerEid() : eid);
    return record != nullptr && record->RideState() && record->InGhostRideChange();
}

void HorseInfoMgr::CheckHorseModelShow(int eid) {
    if (HorseInfo* record = Find(eid)) record->SetRideModelShow();
}

void HorseInfoMgr::PlayerHorseAnim(int eid, GhostActionType act) {
    if (HorseInfo* record = Find(eid)) record->HorsePlayAnim(act);
}

void HorseInfoMgr::OffHorseImmediate(int eid) {
    HorseInfo* record = Find(eid);
    if (record == nullptr) return;
    if (eid == GhostMgr::PlayerEid()) PlayerControlUtils::SendOffHorseReq();
    record->SetRideState(-1);
}

void HorseInfoMgr::OnEntityPAttrChange(std::int64_t eid, std::int64_t attribute,
                                       std::int64_t value) {
    const bool isState = attribute == FuncIdDefine::EP_attr_horse_ride_state.Get();
    if (eid <= 0 || (!isState && attribute != FuncIdDefine::EP_attr_horse_use_modle.Get())) return;
    HorseInfo* record = Find(static_cast<int>(eid));
    if (record == nullptr) return;
    if (isState) {
        record->SetRideState(value);
    } else {
        record->SetUseModelIdx(value);
    }
}

}  // namespace game
