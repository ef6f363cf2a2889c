/*
 * Lends scene objects and takes them back for another use. Template copies and clones both go
 * through Take, each kind with its own CopyStock, which knows what is lent or parked, while this
 * class makes, moves and destroys the objects. Despawning parks a copy in the books and hangs it
 * below an inactive group. OnFixedStep destroys what the stocks give up, and DestroyPool empties
 * everything.
 */
#include "resource/SpawnPool.h"

#include "engine/scene/Layers.h"
#include "resource/CacheObjects.h"
#include "resource/ResourceDoors.h"

namespace game {

namespace {

constexpr std::chrono::seconds kCheckTime(5);

engine::Transform& MakeGroup(engine::Transform& pool, const char* name) {
    engine::SceneObject& group = engine::SceneObject::Create(name, &pool);
    // The group is switched off instead of each copy, so hanging a copy elsewhere is enough to
    // take it out of the inactive branch.
    group.SetActive(false);
    return group.GetTransform();
}

bool IsEffect(const engine::SceneObject& object) {
    const std::string& layer = engine::Layers::Name(object.Layer());
    return layer == "Effect" || layer == "UIEffect";
}

}  // namespace

void SpawnPool::OnCreated() {
    Owner().KeepAcrossScenes();
    group_ = &MakeGroup(GetTransform(), "ObjectsPool");
    cloneGroup_ = &MakeGroup(GetTransform(), "ClonesPool");
    lastCheck_ = engine::Time::Now();
}

void SpawnPool::OnDestroyed() { DestroyPool(); }

engine::SceneObject& SpawnPool::Take(CopyStock& stock, const engine::SceneObject& source) {
    if (engine::SceneObject* parked = stock.TakeParked(source)) {
        // Only the scale is reset, and an effect restarted; other changes from the earlier use
        // remain. Spawn sets position and rotation afterwards, Clone does not.
        parked->GetTransform().SetLocalScale(source.GetTransform().LocalScale());
        if (IsEffect(*parked)) ResourceDoors::restartEffect(*parked);
        return *parked;
    }
    engine::SceneObject& made = engine::Instantiate(source);
    stock.Lend(source, made);
    return made;
}

engine::SceneObject& SpawnPool::Spawn(const engine::SceneObject& prefab, engine::Vector3 position,
                                      const engine::Quaternion& rotation) {
    engine::SceneObject& instance = Take(prefabs_, prefab);
    instance.GetTransform().SetPosition(position);
    instance.GetTransform().SetRotation(rotation);
    return instance;
}

void SpawnPool::Despawn(engine::SceneObject* instance, bool bOnlyClear) {
    if (instance == nullptr || !prefabs_.IsLent(*instance)) return;
    // Lent objects below this one must be given back first, or they would vanish into the group
    // with it while the books still count them as lent.
    ReturnChildren(instance->GetTransform());
    prefabs_.Park(*instance, bOnlyClear);
    instance->GetTransform().SetParent(group_.get());
}

void SpawnPool::DespawnLater(engine::SceneObject& instance, float seconds) {
    StartRoutine(DespawnAfter(&instance, seconds));
}

engine::Routine SpawnPool::DespawnAfter(engine::Handle<engine::SceneObject> instance,
                                        float seconds) {
    // A handle is held during the wait because the object may be destroyed meanwhile; Despawn then
    // gets null and returns.
    co_await engine::Wait::Seconds(seconds);
    Despawn(instance.get());
}

engine::SceneObject& SpawnPool::Clone(const engine::SceneObject& source) {
    return Take(clones_, source);
}

void SpawnPool::DespawnClone(engine::SceneObject* clone) {
    if (clone == nullptr || !clones_.IsLent(*clone)) return;
    ReturnChildren(clone->GetTransform());
    clones_.Park(*clone, false);
    clone->GetTransform().SetParent(cloneGroup_.get());
}

void SpawnPool::DespawnCache(const CacheObject& object) {
    for (auto& [type, pool] : cachePools_) {
        if (pool.DespawnCache(object)) return;
    }
}

bool SpawnPool::IsPoolObject(const engine::SceneObject& object) const {
    return prefabs_.IsLentOrParked(object);
}

bool SpawnPool::IsPrefabUsing(const engine::SceneObject& prefab) const {
    return prefabs_.HasSource(prefab);
}

engine::SceneObject* SpawnPool::GetObjectPrefab(const engine::SceneObject& instance) const {
    return prefabs_.SourceOf(instance);
}

engine::SceneObject* SpawnPool::GetObjectClone(const engine::SceneObject& clone) const {
    return clones_.SourceOf(clone);
}

void SpawnPool::ReturnChildren(const engine::Transform& parent) {
    // Giving a child back moves it out of this parent, so the loop counts down: when child 2 of 3
    // leaves, children 0 and 1 keep their indexes.
    for (std::size_t i = parent.ChildCount(); i-- > 0;) {
        engine::SceneObject& child = parent.Child(i)->Owner();
        if (prefabs_.IsLent(child)) {
            Despawn(&child);
        } else if (clones_.IsLent(child)) {
            DespawnClone(&child);
        } else {
            // A child that is not lent stays where it is, but lent objects may hang deeper below
            // it. For lent children the despawn calls do this descent themselves.
            ReturnChildren(child.GetTransform());
        }
    }
}

void SpawnPool::Destroy(const CopyStock::GivenUp& givenUp) {
    for (const auto& copy : givenUp.copies) {
        // A copy may be gone already, for instance destroyed a moment ago together with another
        // copy it was hanging below.
        if (!copy) continue;
        ReturnChildren(copy->GetTransform());
        engine::DestroyNow(copy.get());
    }
}

void SpawnPool::OnFixedStep() {
    const engine::Time::Date now = engine::Time::Now();
    // The check runs at most every five seconds, so a template copy with a free time of 60 seconds
    // may stay parked for about 65.
    if (now - lastCheck_ < kCheckTime) return;
    lastCheck_ = now;
    const CopyStock::GivenUp old = prefabs_.GiveUpOld(now);
    Destroy(old);
    // These templates have no copies left, lent or parked, so their cache entries can go. The
    // sources of clones are not dropped this way.
    for (const auto& source : old.sources) CacheObjects::RemoveCache(source.get());
    Destroy(clones_.GiveUpOld(now));
    for (auto& [type, pool] : cachePools_) {
        pool.OptimizeCachePool(now, std::chrono::seconds(30));
    }
    std::erase_if(cachePools_, [](const auto& entry) { return entry.second.IsEmpty(); });
}

void SpawnPool::DestroyPool() {
    // Pending delayed despawns are stopped before the books are emptied.
    StopRoutines();
    const CopyStock::GivenUp all = prefabs_.GiveUpAll();
    // Clones are still in their books at this point, so those hanging below template copies are
    // given back before their parents are destroyed.
    Destroy(all);
    for (const auto& source : all.sources) CacheObjects::RemoveCache(source.get());
    Destroy(clones_.GiveUpAll());
    cachePools_.clear();
}

}  // namespace game
