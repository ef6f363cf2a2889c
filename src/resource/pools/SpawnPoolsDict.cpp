/*
 * Registers spawn pools by name through handles, so it neither owns them nor keeps them alive. A
 * destroyed pool can leave its entry behind; lookups then give null and the name is free again.
 */
#include "resource/pools/SpawnPoolsDict.h"

#include "engine/scene/SceneObject.h"
#include "resource/pools/SpawnPool.h"

namespace game {

SpawnPool& SpawnPoolsDict::Create(const std::string& poolName) {
    return engine::SceneObject::Create(poolName).Add<SpawnPool>();
}

void SpawnPoolsDict::Add(const SpawnPool& spawnPool) {
    engine::Handle<SpawnPool>& pool = pools_[spawnPool.poolName];
    // Replaces nothing but a missing or destroyed pool.
    if (!pool) pool = &spawnPool;
}

bool SpawnPoolsDict::Remove(const SpawnPool& spawnPool) {
    // Compares the pool itself, so one that never got the name can't remove its holder.
    return Find(spawnPool.poolName) == &spawnPool && pools_.erase(spawnPool.poolName) > 0;
}

SpawnPool* SpawnPoolsDict::Find(const std::string& poolName) const {
    const auto found = pools_.find(poolName);
    return found != pools_.end() ? found->second.get() : nullptr;
}

std::vector<std::string> SpawnPoolsDict::Keys() const {
    std::vector<std::string> names;
    // Includes names whose pool has been destroyed.
    for (const auto& [name, pool] : pools_) names.push_back(name);
    return names;
}

std::vector<engine::Handle<SpawnPool>> SpawnPoolsDict::Values() const {
    std::vector<engine::Handle<SpawnPool>> pools;
    for (const auto& [name, pool] : pools_) pools.push_back(pool);
    return pools;
}

}  // namespace game
