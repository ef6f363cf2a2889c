/*
 * Static access to an actor's health and other resources for callers that hold a `Ghost` pointer
 * and need not know the component. Each function finds the component itself, so calls need no
 * preparation and no order.
 */
#pragma once

#include <cstdint>

namespace game {

// A declaration is enough, as the actor is passed by pointer only.
class Ghost;

/// An actor's `BasicInfo`. Without the actor or the component nothing happens, and the answers are
/// 0 and false.
class BasicInfoFacade {
public:
    static bool CheckIsAlive(const Ghost* ghost);
    static std::int64_t GetRealHp(const Ghost* ghost);
    static std::int64_t GetMaxHp(const Ghost* ghost);
    static std::int64_t GetRealMp(const Ghost* ghost);
    static std::int64_t GetMaxMp(const Ghost* ghost);
    static std::int64_t GetRealNp(const Ghost* ghost);
    static std::int64_t GetMaxNp(const Ghost* ghost);
    static std::int64_t GetCacheHp(const Ghost* ghost);

    static void SetRealHp(const Ghost* ghost, std::int64_t hp);
    // Moves the cached value by the same difference; `SetRealHp` leaves it alone.
    static void SetRealHpChangeWithOper(const Ghost* ghost, std::int64_t hp);
    static void SetMaxHp(const Ghost* ghost, std::int64_t maxhp);
    static void SetRealMp(const Ghost* ghost, std::int64_t mp);
    static void SetMaxMp(const Ghost* ghost, std::int64_t maxmp);
    static void SetRealNp(const Ghost* ghost, std::int64_t np);
    static void SetMaxNp(const Ghost* ghost, std::int64_t maxnp);
    static void SetCacheHp(const Ghost* ghost, std::int64_t cachehp);
    static void SetCacheDamege(const Ghost* ghost, std::int64_t damage);
};

}  // namespace game
