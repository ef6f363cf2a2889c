#include "resource/pools/CachePool.h"

#include <algorithm>
#include <utility>

namespace game {

std::unique_ptr<CacheObject> CachePool::TakeIdle() {
    if (despawned_.empty()) return nullptr;
    std::unique_ptr<CacheObject> object = std::move(despawned_.front().object);
    despawned_.pop_front();
    return object;
}

CacheObject& CachePool::Lend(std::unique_ptr<CacheObject> object) {
    CacheObject& lent = *spawned_.emplace_back(std::move(object));
    lent.OnSpawn();
    return lent;
}

bool CachePool::DespawnCache(const CacheObject& object) {
    const auto found = std::ranges::find(spawned_, &object, &std::unique_ptr<CacheObject>::get);
    if (found == spawned_.end()) return false;
    std::unique_ptr<CacheObject> back = std::move(*found);
    spawned_.erase(found);
    back->OnDespawn();
    despawned_.push_back({std::move(back), engine::Time::Now()});
    return true;
}

void CachePool::OptimizeCachePool(engine::Time::Date now, std::chrono::seconds freeTime) {
    while (!despawned_.empty() && now - despawned_.front().since > freeTime) {
        TakeIdle()->OnDespawn();
    }
}

}  // namespace game
