#pragma once

#include <chrono>
#include <deque>
#include <memory>
#include <vector>

#include "engine/base/Time.h"

namespace game {

/// The base of plain objects that are used again and again.
class CacheObject {
public:
    virtual ~CacheObject() = default;
    virtual void OnSpawn() {}
    /// Once more before an idle one is dropped.
    virtual void OnDespawn() {}
};

/// The objects of one type: those in use, and the idle ones, oldest first.
class CachePool {
public:
    template <class T>
    T& SpawnCache() {
        std::unique_ptr<CacheObject> object = TakeIdle();
        if (!object) object = std::make_unique<T>();
        return static_cast<T&>(Lend(std::move(object)));
    }
    /// False for an object that is not lent here.
    bool DespawnCache(const CacheObject& object);
    /// Drops what has been idle for longer.
    void OptimizeCachePool(engine::Time::Date now, std::chrono::seconds freeTime);
    bool IsEmpty() const { return spawned_.empty() && despawned_.empty(); }

private:
    struct Idle {
        std::unique_ptr<CacheObject> object;
        engine::Time::Date since;
    };

    std::unique_ptr<CacheObject> TakeIdle();
    CacheObject& Lend(std::unique_ptr<CacheObject> object);

    std::vector<std::unique_ptr<CacheObject>> spawned_;
    std::deque<Idle> despawned_;
};

}  // namespace game
