#pragma once

#include "resource/pools/CopyPool.h"

namespace game {

/// A template pool as templates configure it and scripts see it.
struct PrefabPoolOptions {
    engine::Handle<engine::Transform> prefab;
    bool _logMessages = false;
    bool forceLoggingSilent = false;
};

/// The copies of one template, which is as a rule an asset of a bundle.
class PrefabPool final : public CopyPool {
public:
    using CopyPool::CopyPool;

    /// The copy that was parked first, its effect restarted, or a fresh one at the top of the
    /// scene. Throws when somebody has destroyed the parked one.
    engine::Transform& SpawnInstance(engine::Vector3 pos, engine::Quaternion rot);
    /// With `bOnlyClear` all copies go as soon as none is lent.
    void DespawnInstance(engine::Transform& xform, bool bOnlyClear);
    /// Takes over a copy that somebody else has made.
    void AddUnpooled(engine::Transform& inst, bool despawn);

    void OptimizePool(engine::Time::Date now, std::chrono::seconds freeTime);
    /// Destroys all copies and lets go of the template.
    void SelfDestruct();

    /// True when it was told to clear and the last copy has come back.
    bool IsCleared() const { return isOnlyClear_ && !IsLending(); }

private:
    bool isOnlyClear_ = false;
};

}  // namespace game
