#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Object.h"

namespace game {

class SpawnPool;

/// The spawn pools by their names. The first of a name keeps it.
class SpawnPoolsDict {
public:
    SpawnPoolsDict() = default;
    SpawnPoolsDict(const SpawnPoolsDict&) = delete;

    /// On a new scene object of that name. The pool itself is registered as "Objects", unless there
    /// is one already.
    SpawnPool& Create(const std::string& poolName);
    void Add(const SpawnPool& spawnPool);
    /// False when another pool has its name, or none.
    bool Remove(const SpawnPool& spawnPool);
    /// Null when there is none.
    SpawnPool* Find(const std::string& poolName) const;
    bool ContainsKey(const std::string& poolName) const { return Find(poolName) != nullptr; }
    int Count() const { return static_cast<int>(pools_.size()); }
    /// Both in the order of the names.
    std::vector<std::string> Keys() const;
    std::vector<engine::Handle<SpawnPool>> Values() const;
    /// The pools live on, unregistered.
    void Clear() { pools_.clear(); }

private:
    std::map<std::string, engine::Handle<SpawnPool>> pools_;
};

/// All pools of the process.
struct CachePoolManager {
    static inline SpawnPoolsDict Pools;
    static inline bool bDebug = false;
};

}  // namespace game
