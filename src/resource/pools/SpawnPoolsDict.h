#pragma once

#include <map>
#include <string>

#include "engine/base/Object.h"

namespace game {

class SpawnPool;

/// The spawn pools by their names. The first of a name keeps it.
class SpawnPoolsDict {
public:
    /// On a new scene object of that name. The pool itself is registered as "Objects", unless there
    /// is one already.
    SpawnPool& Create(const std::string& poolName);
    void Add(const SpawnPool& spawnPool);
    /// False when another pool has its name, or none.
    bool Remove(const SpawnPool& spawnPool);
    /// Null when there is none.
    SpawnPool* Find(const std::string& poolName) const;

private:
    std::map<std::string, engine::Handle<SpawnPool>> pools_;
};

/// All pools of the process.
struct CachePoolManager {
    static inline SpawnPoolsDict Pools;
};

}  // namespace game
