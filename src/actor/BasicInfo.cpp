/*
 * Holds an actor's resource values and reports their changes. The setters of the real and maximum
 * values go through `Change`, which stores the value, calls the owner and the scripts, and then
 * sends an event. The cached hit points have a path of their own, with clamping and without an
 * event.
 */
#include "actor/BasicInfo.h"

#include <algorithm>

#include "actor/GhostBase.h"
#include "actor/bridge/ExtFacade.h"
#include "actor/registry/GhostMgr.h"
#include "actor/titles/HeadTitleFacade.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "data/player/PlayerInfoMgr.h"
#include "script/queries/FuncIDMgr.h"

namespace game {
namespace {

/// In single precision, so values above 2^24 lose their lowest bits. The lower bound wins.
std::int64_t Clamped(std::int64_t value, std::int64_t max) {
    // The largest 64-bit integer would round up to 2^63 as a float, which no longer fits; 2^62 is
    // exact. By the same rounding 16777217 becomes 16777216.
    constexpr std::int64_t kLargest = std::int64_t{1} << 62;  // still an integer after rounding
    const std::int64_t within = std::max<std::int64_t>(0, std::min({value, max, kLargest}));
    return static_cast<std::int64_t>(static_cast<float>(within));
}

/// Wraps around instead of overflowing; the values are the server's.
std::int64_t Moved(std::int64_t value, std::int64_t from, std::int64_t to) {
    const auto bits = [](std::int64_t each) { return static_cast<std::uint64_t>(each); };
    return static_cast<std::int64_t>(bits(value) + bits(to) - bits(from));
}

}  // namespace

void BasicInfo::InitComp(int eid, game::Ghost* ghost) {
    GhostComp::InitComp(eid, ghost);
    OnBasicInit();
}

void BasicInfo::OnBasicInit() {
    // Other actors keep the initial values until a setter is called.
    if (Eid() != GhostMgr::PlayerEid()) return;
    const auto read = [](const char* key) {
        return PlayerInfoMgr::Instance().GetCombatProp(FuncIDMgr::Instance().GetFuncID(key));
    };
    const std::int64_t hp = read("CombatProp.prop_show_hp");
    SetRealHp(hp);
    SetMaxHp(read("CombatProp.prop_show_maxhp"));
    SetRealMp(read("CombatProp.prop_show_mp"));
    SetMaxMp(read("CombatProp.prop_show_maxmp"));
    SetRealNp(read("CombatProp.prop_show_np"));
    SetMaxNp(read("CombatProp.prop_show_maxnp"));
    // After the maximum, because `SetCacheHp` reports its value clamped to `maxHp_`, which starts
    // at 0.
    SetCacheHp(hp);
}

void BasicInfo::SetRealHp(std::int64_t hp) {
    // Read before `Change` overwrites the old value. The initial -1 is not 0, so the first value
    // an actor gets is no revival.
    const bool revives = hp > 0 && realHp_ == 0;
    if (game::Ghost* owner = Ghost(); owner != nullptr && revives) {
        owner->OnGhostRelive();
        owner->SetGhostState(GhostStateType::Die, false);
    }
    Change(realHp_, hp, HealthInfoType::RealHp, EventNameDefine::EVENT_GHOST_HP_CHANGED);
    // The dead show no effects: neither those that began meanwhile, nor those that have lasted.
    if (game::Ghost* owner = Ghost(); owner != nullptr && revives) owner->UpdateEffect();
}

void BasicInfo::SetRealHpChangeWithOper(std::int64_t hp) {
    const std::int64_t old = realHp_;
    SetRealHp(hp);
    // From 100 to 70 real hit points, a cached 90 becomes 60.
    SetCacheHp(Moved(cacheHp_, old, hp));
}

void BasicInfo::SetCacheHp(std::int64_t newcache) {
    if (newcache == cacheHp_) return;
    const std::int64_t old = cacheHp_;
    // The living keep the value as given, even below 0 or above the maximum; for the dead it is
    // raised to at least 0 and rounded. The report is clamped either way: with a maximum of 100, a
    // living actor's 130 is stored as 130 and reported as 100.
    cacheHp_ = IsAlive() ? newcache : Clamped(newcache, newcache);
    OnInfoChangeCallback(HealthInfoType::CacheHp, old, Clamped(cacheHp_, maxHp_));
}

void BasicInfo::SetCacheDamege(std::int64_t damage) { SetCacheHp(Moved(cacheHp_, 0, damage)); }

void BasicInfo::SetMaxHp(std::int64_t value) {
    Change(maxHp_, value, HealthInfoType::MaxHp, EventNameDefine::EVENT_GHOST_MAX_HP_CHANGED);
}

void BasicInfo::SetRealMp(std::int64_t value) {
    Change(realMp_, value, HealthInfoType::RealMp, EventNameDefine::EVENT_GHOST_MP_CHANGED);
}

void BasicInfo::SetMaxMp(std::int64_t value) {
    Change(maxMp_, value, HealthInfoType::MaxMp, EventNameDefine::EVENT_GHOST_MAX_MP_CHANGED);
}

void BasicInfo::SetRealNp(std::int64_t value) {
    Change(realNp_, value, HealthInfoType::RealNp, EventNameDefine::EVENT_GHOST_NP_CHANGED);
}

void BasicInfo::SetMaxNp(std::int64_t value) {
    Change(maxNp_, value, HealthInfoType::MaxNp, EventNameDefine::EVENT_GHOST_MAX_NP_CHANGED);
}

void BasicInfo::SetHpInfoShow() {
    if (Ghost() != nullptr) HeadTitleFacade::SetHpAmount(Ghost(), HpRate());
}

BasicInfo* BasicInfo::GetHealthInfo(int eid) {
    const GhostBase* ghost = GhostMgr::Instance().GetGhostBaseByID(eid);
    return ghost != nullptr ? ghost->GetComp<BasicInfo>() : nullptr;
}

BasicInfo* BasicInfo::GetHealthInfo(engine::SceneObject* object) {
    const game::Ghost* ghost = object != nullptr ? object->Get<game::Ghost>() : nullptr;
    return ghost != nullptr ? ghost->GetComp<BasicInfo>() : nullptr;
}

float BasicInfo::HpRate() const {
    // Avoids dividing by a maximum not yet set, and treats the initial -1 as empty. There is no
    // upper limit, so the rate can exceed 1.
    if (maxHp_ == 0 || realHp_ < 0) return 0;
    return static_cast<float>(realHp_) / static_cast<float>(maxHp_);
}

void BasicInfo::Change(std::int64_t& field, std::int64_t value, HealthInfoType type, int event) {
    if (value == field) return;
    // The field is exchanged before the call, so a handler that reads the component sees the new
    // value. The event carries just the entity id, and its listeners depend on that too.
    OnInfoChangeCallback(type, std::exchange(field, value), value);
    EventManager::Instance().SendEvent(event, Eid());
}

void BasicInfo::OnInfoChangeCallback(HealthInfoType type, std::int64_t from, std::int64_t to) {
    game::Ghost* owner = Ghost();
    // Without an owner neither actor nor scripts are told, but `Change` still sends its event.
    if (owner == nullptr) return;
    owner->GhostBasicInfoReaction(type, from, to);
    ExtFacade::Instance().onGhostBasicInfoChanged(owner, type, from, to);
}

}  // namespace game
