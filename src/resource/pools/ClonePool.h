#pragma once

#include "resource/pools/CopyPool.h"

namespace game {

/// The copies of one object of the scene, such as a part of an actor that leaves afterimages.
class ClonePool final : public CopyPool {
public:
    using CopyPool::CopyPool;

    /// The clone that was parked first, its effect restarted, or a fresh one where the source
    /// stands.
    engine::Transform& SpawnInstance();
    void DespawnInstance(engine::Transform& trans);

    void OptimizeClonePool(engine::Time::Date now, std::chrono::seconds freeTime);
    void SelfDestruct();

    /// Gives a tree the local positions, rotations and scales of its source. A branch whose
    /// children differ in number is left alone.
    static void CopyTransform(const engine::Transform* transPrefab, engine::Transform* transCopy);
};

}  // namespace game
