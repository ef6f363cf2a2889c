#pragma once

#include <cstdint>
#include <string>

#include "actor/GhostComp.h"

namespace engine {
class SceneObject;
}

namespace game {

/// An actor's hit points, mana and third resource ("Np"). The real values are the server's. The
/// cached hit points are what the head title shows: each hit is taken off them when it is shown.
/// Every change goes at once to the actor, then to the scripts, then on the event bus.
class BasicInfo final : public GhostComp {
public:
    using HealthInfoType = game::HealthInfoType;

    GhostCompType CompType() const override { return GhostCompType::BasicInfo; }
    /// The local player's values come from the player's data.
    void InitComp(int eid, game::Ghost* ghost) override;
    void DisComp() override {}

    /// -1 until it is first set.
    std::int64_t RealHp() const { return realHp_; }
    std::int64_t CacheHp() const { return cacheHp_; }
    std::int64_t MaxHp() const { return maxHp_; }
    std::int64_t RealMp() const { return realMp_; }
    std::int64_t MaxMp() const { return maxMp_; }
    std::int64_t RealNp() const { return realNp_; }
    std::int64_t MaxNp() const { return maxNp_; }
    bool IsAlive() const { return realHp_ > 0; }

    /// Going from 0 to more revives the actor. Going to 0 does not kill it: the hit does, when it
    /// is shown.
    void SetRealHp(std::int64_t hp);
    /// Also moves the cached value by as much as the real one.
    void SetRealHpChangeWithOper(std::int64_t hp);
    void SetCacheHp(std::int64_t newcache);
    /// `damage` is negative for damage.
    void SetCacheDamege(std::int64_t damage);
    void SetMaxHp(std::int64_t value);
    void SetRealMp(std::int64_t value);
    void SetMaxMp(std::int64_t value);
    void SetRealNp(std::int64_t value);
    void SetMaxNp(std::int64_t value);
    /// Fills the head title's bar from the real hit points.
    void SetHpInfoShow();

    /// Null when there is none. By id it never finds the local player.
    static BasicInfo* GetHealthInfo(int eid);
    static BasicInfo* GetHealthInfo(engine::SceneObject* object);

    // `Actor` is an entity id or a scene object. False and 0 when it has no health.
    template <class Actor>
    static bool CheckIsAlive(Actor actor) {
        return Read(actor, &BasicInfo::IsAlive);
    }
    template <class Actor>
    static std::int64_t GetRealHp(Actor actor) {
        return Read(actor, &BasicInfo::RealHp);
    }
    template <class Actor>
    static std::int64_t GetMaxHp(Actor actor) {
        return Read(actor, &BasicInfo::MaxHp);
    }
    template <class Actor>
    static std::int64_t GetRealMp(Actor actor) {
        return Read(actor, &BasicInfo::RealMp);
    }
    template <class Actor>
    static std::int64_t GetMaxMp(Actor actor) {
        return Read(actor, &BasicInfo::MaxMp);
    }
    template <class Actor>
    static float GetHpRate(Actor actor) {
        return Read(actor, &BasicInfo::HpRate);
    }

private:
    template <class Actor, class T>
    static T Read(Actor actor, T (BasicInfo::*value)() const) {
        const BasicInfo* health = GetHealthInfo(actor);
        return health != nullptr ? (health->*value)() : T();
    }

    float HpRate() const;
    void OnBasicInit();
    void Change(std::int64_t& field, std::int64_t value, HealthInfoType type, int event);
    void OnInfoChangeCallback(HealthInfoType type, std::int64_t from, std::int64_t to);

    std::int64_t cacheHp_ = 0;
    std::int64_t realHp_ = -1;
    std::int64_t maxHp_ = 0;
    std::int64_t realMp_ = 0;
    std::int64_t maxMp_ = 0;
    std::int64_t realNp_ = 0;
    std::int64_t maxNp_ = 0;
};

}  // namespace game
