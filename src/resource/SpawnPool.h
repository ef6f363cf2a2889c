#pragma once

#include <map>
#include <typeindex>
#include <typeinfo>

#include "engine/scene/Component.h"
#include "engine/scene/SceneObject.h"
#include "resource/CachePool.h"
#include "resource/CopyStock.h"

namespace game {

/// Scene objects that are used again instead of being made and destroyed: copies of templates
/// (`Spawn`) and of objects in the scene (`Clone`), and plain objects (`SpawnCache`). What is given
/// back hangs below an inactive child of the pool; every five seconds it looks for what has been
/// there too long.
class SpawnPool : public engine::Component {
public:
    void OnCreated() override;
    void OnFixedStep() override;
    void OnDestroyed() override;

    /// The caller hangs it where it belongs; until then one that was used before is inactive.
    engine::SceneObject& Spawn(const engine::SceneObject& prefab, engine::Vector3 position = {},
                               const engine::Quaternion& rotation = engine::kNoRotation);
    /// With `bOnlyClear` all copies of the template go as soon as none is in use. What is not lent
    /// is left alone.
    void Despawn(engine::SceneObject* instance, bool bOnlyClear = false);
    void DespawnLater(engine::SceneObject& instance, float seconds);

    engine::SceneObject& Clone(const engine::SceneObject& source);
    void DespawnClone(engine::SceneObject* clone);

    template <class T>
    T& SpawnCache() {
        return cachePools_[typeid(T)].template SpawnCache<T>();
    }
    void DespawnCache(const CacheObject& object);

    /// Whether it is a copy of a template, in use or not.
    bool IsPoolObject(const engine::SceneObject& object) const;
    bool IsPrefabUsing(const engine::SceneObject& prefab) const;
    /// What a copy in use was made from; null for other objects.
    engine::SceneObject* GetObjectPrefab(const engine::SceneObject& instance) const;
    engine::SceneObject* GetObjectClone(const engine::SceneObject& clone) const;

    /// Destroys all copies, also those in use.
    void DestroyPool();

private:
    engine::SceneObject& Take(CopyStock& stock, const engine::SceneObject& source);
    /// Gives back what was lent and hangs below an object that is about to go.
    void ReturnChildren(const engine::Transform& parent);
    void Destroy(const CopyStock::GivenUp& givenUp);
    engine::Routine DespawnAfter(engine::Handle<engine::SceneObject> instance, float seconds);

    CopyStock prefabs_{std::chrono::seconds(60)};
    CopyStock clones_{std::chrono::seconds(30)};
    std::map<std::type_index, CachePool> cachePools_;
    engine::Handle<engine::Transform> group_;       // where copies of templates are parked
    engine::Handle<engine::Transform> cloneGroup_;  // and clones
    engine::Time::Date lastCheck_;
};

}  // namespace game
