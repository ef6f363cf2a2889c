/*
 * Forwards static calls on an actor to its `BasicInfo` component. Getters go through `Read` and
 * setters through `HealthOf`, so the check for a missing actor or component is made in those two
 * places. No state is kept here; the component is looked up anew on each call.
 */
#include "actor/BasicInfoFacade.h"

#include "actor/BasicInfo.h"
#include "actor/Ghost.h"

namespace game {
namespace {

// The actor is const but the component comes back mutable, which is why the setters can take a
// `const Ghost*` as well.
BasicInfo* HealthOf(const Ghost* ghost) {
    return ghost != nullptr ? ghost->GetComp<BasicInfo>() : nullptr;
}

// `T` is deduced from the getter passed in, and `T()` is the answer without a component: false for
// `IsAlive`, 0 for the numbers.
template <class T>
T Read(const Ghost* ghost, T (BasicInfo::*value)() const) {
    const BasicInfo* health = HealthOf(ghost);
    return health != nullptr ? (health->*value)() : T();
}

}  // namespace

bool BasicInfoFacade::CheckIsAlive(const Ghost* ghost) { return Read(ghost, &BasicInfo::IsAlive); }

// 0 means there is no component; a component whose hit points were never set answers -1.
std::int64_t BasicInfoFacade::GetRealHp(const Ghost* ghost) {
    return Read(ghost, &BasicInfo::RealHp);
}

std::int64_t BasicInfoFacade::GetMaxHp(const Ghost* ghost) {
    return Read(ghost, &BasicInfo::MaxHp);
}

std::int64_t BasicInfoFacade::GetRealMp(const Ghost* ghost) {
    return Read(ghost, &BasicInfo::RealMp);
}

std::int64_t BasicInfoFacade::GetMaxMp(const Ghost* ghost) {
    return Read(ghost, &BasicInfo::MaxMp);
}

std::int64_t BasicInfoFacade::GetRealNp(const Ghost* ghost) {
    return Read(ghost, &BasicInfo::RealNp);
}

std::int64_t BasicInfoFacade::GetMaxNp(const Ghost* ghost) {
    return Read(ghost, &BasicInfo::MaxNp);
}

std::int64_t BasicInfoFacade::GetCacheHp(const Ghost* ghost) {
    return Read(ghost, &BasicInfo::CacheHp);
}

// Goes through the component's setter, so revival and change reports happen as they do for a
// direct call.
void BasicInfoFacade::SetRealHp(const Ghost* ghost, std::int64_t hp) {
    if (BasicInfo* health = HealthOf(ghost)) health->SetRealHp(hp);
}

void BasicInfoFacade::SetRealHpChangeWithOper(const Ghost* ghost, std::int64_t hp) {
    if (BasicInfo* health = HealthOf(ghost)) health->SetRealHpChangeWithOper(hp);
}

void BasicInfoFacade::SetMaxHp(const Ghost* ghost, std::int64_t maxhp) {
    if (BasicInfo* health = HealthOf(ghost)) health->SetMaxHp(maxhp);
}

void BasicInfoFacade::SetRealMp(const Ghost* ghost, std::int64_t mp) {
    if (BasicInfo* health = HealthOf(ghost)) health->SetRealMp(mp);
}

void BasicInfoFacade::SetMaxMp(const Ghost* ghost, std::int64_t maxmp) {
    if (BasicInfo* health = HealthOf(ghost)) health->SetMaxMp(maxmp);
}

void BasicInfoFacade::SetRealNp(const Ghost* ghost, std::int64_t np) {
    if (BasicInfo* health = HealthOf(ghost)) health->SetRealNp(np);
}

void BasicInfoFacade::SetMaxNp(const Ghost* ghost, std::int64_t maxnp) {
    if (BasicInfo* health = HealthOf(ghost)) health->SetMaxNp(maxnp);
}

void BasicInfoFacade::SetCacheHp(const Ghost* ghost, std::int64_t cachehp) {
    if (BasicInfo* health = HealthOf(ghost)) health->SetCacheHp(cachehp);
}

// The amount is added to the cached hit points: -30 takes 100 down to 70. The real ones stay as
// they are.
void BasicInfoFacade::SetCacheDamege(const Ghost* ghost, std::int64_t damage) {
    if (BasicInfo* health = HealthOf(ghost)) health->SetCacheDamege(damage);
}

}  // namespace game
