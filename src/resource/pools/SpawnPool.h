#pragma once

#include <map>
#include <memory>
#include <string>
#include <typeindex>
#include <typeinfo>
#include <utility>
#include <vector>

#include "core/Upcall.h"
#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "resource/pools/CachePool.h"
#include "resource/pools/ClonePool.h"
#include "resource/pools/PrefabPool.h"

namespace engine {
class ParticleSystem;
}

namespace game {

/// Scene objects that are used again instead of being made and destroyed: copies of templates
/// (`Spawn`) and of objects in the scene (`Clone`), and plain objects (`SpawnCache`). What is given
/// back hangs below an inactive child of the pool; every five seconds it looks for what has been
/// there too long.
class SpawnPool : public engine::Component {
public:
    /// Restarts an effect that a pool hands out again.
    static inline Upcall<void(engine::SceneObject&)> restartEffect{"SpawnPool::restartEffect"};

    void OnCreated() override;
    void OnFixedStep() override;
    void OnDestroyed() override;

    /// The caller hangs it where it belongs; until then one that was used before is inactive.
    engine::Transform& Spawn(engine::Transform& prefab, engine::Vector3 pos = {},
                             const engine::Quaternion& rot = engine::kNoRotation);
    /// Spawns the system's object, and takes it back once it and the systems below have burnt out.
    /// One that is deactivated before then stays lent.
    engine::ParticleSystem& SpawnParticles(engine::ParticleSystem& prefab, engine::Vector3 pos,
                                           const engine::Quaternion& quat);
    /// The same, with one colour of its material set.
    engine::ParticleSystem& SpawnTintedParticles(engine::ParticleSystem& prefab,
                                                 engine::Vector3 pos,
                                                 const engine::Quaternion& quat,
                                                 const std::string& colorPropertyName,
                                                 const engine::Color& color);
    /// With `bOnlyClear` all copies of the template go as soon as none is lent. What is not lent is
    /// left alone.
    void Despawn(engine::Transform* xform, bool bOnlyClear = false);
    /// Unless it has been given back by then, and may be lent to somebody else.
    void DespawnLater(engine::Transform& instance, float seconds);
    /// Takes over a copy of the template of that name that somebody else has made: lent or, with
    /// `despawn`, parked. With `parent` it hangs below the parked ones.
    void Add(engine::Transform& instance, const std::string& prefabName, bool despawn, bool parent);

    /// Adds an empty pool for the template unless there is one.
    void CreatePrefabPool(const PrefabPoolOptions& prefabPool);

    engine::Transform& Clone(engine::Transform& source);
    void DespawnClone(engine::Transform* clone);

    template <class T>
    T& SpawnCache() {
        return cachePools_[typeid(T)].template SpawnCache<T>();
    }
    void DespawnCache(const CacheObject& object);

    /// Whether it is a copy of a template, lent or parked.
    bool IsPoolObject(const engine::Transform* xform) const;
    bool IsSpawnObject(const engine::Transform* xform) const;
    bool IsSpawned(const engine::Transform* instance) const { return IsSpawnObject(instance); }
    bool IsSpawnClone(const engine::Transform* xform) const;
    bool IsPrefabUsing(const engine::Transform& prefab) const;
    /// Returns the argument if it is the template of a pool, else null.
    engine::Transform* GetPrefab(engine::Transform* prefab) const;
    engine::SceneObject* GetPrefab(engine::SceneObject* prefab) const;
    /// The template pools by the names of their templates.
    std::map<std::string, PrefabPoolOptions> prefabPools() const;
    /// What a lent copy was made from; null for other objects.
    engine::Transform* GetObjectPrefab(const engine::Transform* instance) const;
    engine::Transform* GetObjectClone(const engine::Transform* clone) const;
    /// Lent copies of templates.
    int Count() const;

    /// Destroys all copies, also the lent ones. The pool can be used again, but is not registered
    /// any more.
    void DestroyPool();
    /// Drops the cache entries of destroyed assets and returns free memory to the system.
    static void ClearSystem();

    /// Where copies of templates are parked, and clones.
    engine::Transform* group() const { return group_.get(); }
    engine::Transform* cloneGroup() const { return cloneGroup_.get(); }
    void SetGroup(engine::Transform* group) { group_ = group; }
    void SetCloneGroup(engine::Transform* group) { cloneGroup_ = group; }

    /// True for objects on the layers "Effect" and "UIEffect".
    static bool IsEffect(const engine::SceneObject& object);
    /// Plays an effect from its start again; other objects are left alone.
    static void CheckEffectWatcher(engine::SceneObject& oEffect);

    enum class Children { Tagged, All };
    /// Gives back what is lent and hangs below an object. Those that carry a tag, or all.
    void DespawnObjectTree(const engine::Transform& parent, Children children);
    /// Only hangs them below the parked ones: they stay lent.
    void DetachObjectTree(const engine::Transform& parent);

    std::string poolName;
    bool dontDestroyOnLoad = false;  // the first template pool has the same effect
    bool logMessages = false;
    /// Template pools that are there from the start.
    std::vector<PrefabPoolOptions> _perPrefabPoolOptions;

private:
    engine::Routine DespawnAfter(engine::Handle<engine::Transform> instance, unsigned lending,
                                 float seconds);
    engine::Routine DespawnWhenBurntOut(engine::Handle<engine::ParticleSystem> system);
    /// Whether the copy has not been given back since that lending began.
    bool IsStillLent(const engine::Transform* instance, unsigned lending) const;

    /// Housekeeping's last step: releases memory, rarely, after template pools were removed.
    void ReleaseMemory(int cleared, int empty);

    CopyPool::Copies prefabCopies_;
    CopyPool::Copies cloneCopies_;
    // By the instance ids of what they copy.
    std::map<int, std::shared_ptr<PrefabPool>> prefabPools_;
    std::map<int, std::shared_ptr<ClonePool>> clonePools_;
    std::map<std::type_index, CachePool> cachePools_;
    engine::Handle<engine::Transform> group_;
    engine::Handle<engine::Transform> cloneGroup_;
    engine::Time::Date lastCheck_;
    int removedPools_ = 0;        // since the last batch
    int batchedPools_ = 0;        // in the batches since the last full collection
    float lastBatchSeconds_ = 0;  // real time
};

}  // namespace game
