/*
 * Lends copies of templates, clones of scene objects and plain cached objects, and collects them
 * again for reuse. A request finds or makes the pool of its source; giving back goes from the
 * object's instance id through a map of copies to the pool that lent it. Hooks of the objects may
 * call in again meanwhile, so calls into template and clone pools hold a shared pointer, and loops
 * over these pools bear a changed map. The fixed step drops old copies and empty pools, then
 * decides how much memory to release.
 */
#include "resource/pools/SpawnPool.h"

#include <malloc.h>

#include <algorithm>

#include "engine/particles/ParticleSystem.h"
#include "engine/scene/Layers.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/pools/CacheObjects.h"
#include "resource/pools/SpawnPoolsDict.h"

namespace game {

using engine::Transform;

namespace {

constexpr const char* kUntagged = "Untagged";

constexpr std::chrono::seconds kCheckTime(5);
constexpr std::chrono::seconds kFreeTime(60);
constexpr std::chrono::seconds kCloneFreeTime(30);
constexpr float kParticleGraceSeconds = 0.25f;  // before a system is first asked whether it lives

constexpr int kBatchPools = 20;
constexpr float kBatchSeconds = 60;
constexpr int kFullCollectionPools = 201;

/// Assets are freed with their bundles or owners; what is left of them is cache entries.
void UnloadUnusedAssets() {
    ResLoadDataManager::Instance().ForgetDestroyedAssets();
    CacheObjects::ForgetDestroyedAssets();
}

// The group is inactive, so what is parked below it is inactive in the hierarchy without being
// switched off itself.
Transform& MakeGroup(Transform& pool, const char* name) {
    engine::SceneObject& group = engine::SceneObject::Create(name, &pool);
    group.SetActive(false);
    return group.GetTransform();
}

// Finds parked copies as well as lent ones. The result points into the pool's list and holds only
// until the copy is forgotten.
const CopyPool::Copy* Find(const CopyPool::Copies& copies, const Transform* object) {
    if (object == nullptr) return nullptr;
    const auto found = copies.find(object->InstanceId());
    return found != copies.end() ? &*found->second : nullptr;
}

/// Returns the pool that the copy came from.
std::shared_ptr<CopyPool> Lender(const CopyPool::Copies& copies, const Transform* object) {
    const CopyPool::Copy* copy = Find(copies, object);
    // Null for a parked copy too, which makes giving back twice harmless. The shared pointer keeps
    // the pool alive while hooks run, even if they remove it from its map.
    return copy != nullptr && copy->isLent ? copy->pool->shared_from_this() : nullptr;
}

/// `visit` may add and remove pools.
template <class Pools, class F>
void ForEach(Pools& pools, const F& visit) {
    for (auto entry = pools.begin(); entry != pools.end();) {
        // Copies the entry, so that the pool outlives its removal by `visit`.
        const auto [id, pool] = *entry;
        visit(id, *pool);
        // Searches by id, since the old iterator may be gone. With pools 3, 7 and 9, if the visit
        // to 3 erases 3 and 7, the loop goes on at 9.
        entry = pools.upper_bound(id);
    }
}

}  // namespace

void SpawnPool::OnCreated() {
    if (dontDestroyOnLoad) Owner().KeepAcrossScenes();
    group_ = &MakeGroup(GetTransform(), "ObjectsPool");
    cloneGroup_ = &MakeGroup(GetTransform(), "ClonesPool");
    // Must come before the registration below, which files the pool under this name.
    if (poolName.empty()) poolName = "Objects";
    for (const PrefabPoolOptions& options : _perPrefabPoolOptions) CreatePrefabPool(options);
    CachePoolManager::Pools.Add(*this);
}

void SpawnPool::OnDestroyed() { DestroyPool(); }

void SpawnPool::CreatePrefabPool(const PrefabPoolOptions& prefabPool) {
    Transform* prefab = prefabPool.prefab.get();
    if (prefab == nullptr) return;
    // A pool that exists already is kept with its copies; a new one is filled in only where the
    // entry is null.
    std::shared_ptr<PrefabPool>& pool = prefabPools_[prefab->InstanceId()];
    if (!pool) pool = std::make_shared<PrefabPool>(*this, *prefab, prefabCopies_);
    Owner().KeepAcrossScenes();
}

Transform& SpawnPool::Spawn(Transform& prefab, engine::Vector3 pos, const engine::Quaternion& rot) {
    if (!IsPrefabUsing(prefab)) CreatePrefabPool({&prefab});
    // A copy of the pointer, because hooks of the new copy may destroy the pool during the call.
    const std::shared_ptr<PrefabPool> pool = prefabPools_.at(prefab.InstanceId());
    Transform& copy = pool->SpawnInstance(pos, rot);
    // The last borrower may have changed the scale of a reused copy.
    copy.SetLocalScale(prefab.LocalScale());
    return copy;
}

void SpawnPool::Despawn(Transform* xform, bool bOnlyClear) {
    const auto pool = Lender(prefabCopies_, xform);
    // The cast holds because only template pools are given `prefabCopies_`.
    if (pool != nullptr) static_cast<PrefabPool&>(*pool).DespawnInstance(*xform, bOnlyClear);
}

void SpawnPool::DespawnLater(Transform& instance, float seconds) {
    const CopyPool::Copy* copy = Find(prefabCopies_, &instance);
    // Remembers the number of this lending, not just the object. If the copy is lent as number 4,
    // comes back early and goes out again as 5, the routine for 4 leaves it alone.
    if (copy != nullptr) StartRoutine(DespawnAfter(&instance, copy->lending, seconds));
}

engine::Routine SpawnPool::DespawnAfter(engine::Handle<Transform> instance, unsigned lending,
                                        float seconds) {
    co_await engine::Wait::Seconds(seconds);
    // The handle is null if the copy was destroyed during the wait, and then nothing is lent.
    if (IsStillLent(instance.get(), lending)) Despawn(instance.get());
}

bool SpawnPool::IsStillLent(const Transform* instance, unsigned lending) const {
    const CopyPool::Copy* copy = Find(prefabCopies_, instance);
    return copy != nullptr && copy->isLent && copy->lending == lending;
}

engine::ParticleSystem& SpawnPool::SpawnParticles(engine::ParticleSystem& prefab,
                                                  engine::Vector3 pos,
                                                  const engine::Quaternion& quat) {
    auto& system = *Spawn(prefab.GetTransform(), pos, quat).Owner().Get<engine::ParticleSystem>();
    system.Play();
    StartRoutine(DespawnWhenBurntOut(&system));
    return system;
}

engine::ParticleSystem& SpawnPool::SpawnTintedParticles(engine::ParticleSystem& prefab,
                                                        engine::Vector3 pos,
                                                        const engine::Quaternion& quat,
                                                        const std::string& colorPropertyName,
                                                        const engine::Color& color) {
    engine::ParticleSystem& system = SpawnParticles(prefab, pos, quat);
    if (engine::Material* material = system.OwnMaterial()) {
        material->SetColor(colorPropertyName, color);
    }
    return system;
}

engine::Routine SpawnPool::DespawnWhenBurntOut(engine::Handle<engine::ParticleSystem> system) {
    const engine::Handle<Transform> instance = &system->GetTransform();
    // Read before the first wait, as the same object may later be lent again under another number.
    const unsigned lending = Find(prefabCopies_, instance.get())->lending;
    co_await engine::Wait::Seconds(system->startDelay + kParticleGraceSeconds);
    // Ends when the system is destroyed, given back or deactivated. After the `Despawn` below, it
    // is this test that stops the routine in the next frame.
    while (system && IsStillLent(instance.get(), lending) && system->Owner().ActiveInHierarchy()) {
        if (!system->IsAlive()) Despawn(instance.get());
        co_await engine::Wait::NextFrame();
    }
}

void SpawnPool::Add(Transform& instance, const std::string& prefabName, bool despawn, bool parent) {
    // Takes the first match in the order of instance ids, if several templates share the name.
    // Pools whose template is destroyed have no name to compare.
    const auto found = std::ranges::find_if(prefabPools_, [&](const auto& entry) {
        const Transform* prefab = entry.second->Source();
        return prefab != nullptr && prefab->Owner().Name() == prefabName;
    });
    // An object that is already a copy here, lent or parked, must not be entered a second time.
    if (found == prefabPools_.end() || IsPoolObject(&instance)) return;
    found->second->AddUnpooled(instance, despawn);
    if (parent) instance.SetParent(group());
}

// An untagged source is itself given the tag "UI" before it is copied. Without a tag its clones
// would be passed over when `DespawnObjectTree` looks for tagged children only.
Transform& SpawnPool::Clone(Transform& source) {
    // Every clone carries a tag.
    if (source.Owner().Tag() == kUntagged) source.Owner().SetTag("UI");
    std::shared_ptr<ClonePool>& pool = clonePools_[source.InstanceId()];
    if (!pool) pool = std::make_shared<ClonePool>(*this, source, cloneCopies_);
    // The temporary shared pointer keeps the pool alive through the call, while `pool` refers into
    // a map that hooks may change.
    return std::shared_ptr(pool)->SpawnInstance();
}

void SpawnPool::DespawnClone(Transform* clone) {
    const auto pool = Lender(cloneCopies_, clone);
    if (pool != nullptr) static_cast<ClonePool&>(*pool).DespawnInstance(*clone);
}

void SpawnPool::DespawnCache(const CacheObject& object) {
    for (auto& [type, pool] : cachePools_) {
        // Asks one pool after another until one accepts the object.
        if (pool.DespawnCache(object)) return;
    }
}

bool SpawnPool::IsPoolObject(const Transform* xform) const {
    return Find(prefabCopies_, xform) != nullptr;
}
bool SpawnPool::IsSpawnObject(const Transform* xform) const {
    return Lender(prefabCopies_, xform) != nullptr;
}
bool SpawnPool::IsSpawnClone(const Transform* xform) const {
    return Lender(cloneCopies_, xform) != nullptr;
}
bool SpawnPool::IsPrefabUsing(const Transform& prefab) const {
    return prefabPools_.contains(prefab.InstanceId());
}

Transform* SpawnPool::GetPrefab(Transform* prefab) const {
    return prefab != nullptr && IsPrefabUsing(*prefab) ? prefab : nullptr;
}
engine::SceneObject* SpawnPool::GetPrefab(engine::SceneObject* prefab) const {
    return prefab != nullptr && IsPrefabUsing(prefab->GetTransform()) ? prefab : nullptr;
}

std::map<std::string, PrefabPoolOptions> SpawnPool::prefabPools() const {
    std::map<std::string, PrefabPoolOptions> pools;
    for (const auto& [id, pool] : prefabPools_) {
        // Of templates with the same name, the one with the highest instance id remains.
        if (const Transform* prefab = pool->Source()) pools[prefab->Owner().Name()] = {prefab};
    }
    return pools;
}

Transform* SpawnPool::GetObjectPrefab(const Transform* instance) const {
    const auto pool = Lender(prefabCopies_, instance);
    return pool != nullptr ? pool->Source() : nullptr;
}
Transform* SpawnPool::GetObjectClone(const Transform* clone) const {
    const auto pool = Lender(cloneCopies_, clone);
    return pool != nullptr ? pool->Source() : nullptr;
}

int SpawnPool::Count() const {
    // Walks through all copies, parked ones too. A lent copy that others have destroyed still
    // counts until housekeeping forgets it.
    return static_cast<int>(std::ranges::count_if(
        prefabCopies_, [](const auto& entry) { return entry.second->isLent; }));
}

bool SpawnPool::IsEffect(const engine::SceneObject& object) {
    const std::string& layer = engine::Layers::Name(object.Layer());
    return layer == "Effect" || layer == "UIEffect";
}

void SpawnPool::CheckEffectWatcher(engine::SceneObject& oEffect) {
    if (IsEffect(oEffect)) restartEffect(oEffect);
}

void SpawnPool::DespawnObjectTree(const Transform& parent, Children children) {
    // Backwards, because giving a child back moves it out of `parent`. With three children, taking
    // away number 2 leaves 0 and 1 where they were; forwards, the next one would be skipped.
    for (std::size_t i = parent.ChildCount(); i-- > 0;) {
        Transform* child = parent.Child(i);
        if (child == nullptr) continue;  // the end of another one has taken it along
        // An untagged child is not given back in `Tagged` mode, but the search still goes on below
        // it.
        const bool counts = children == Children::All || child->Owner().Tag() != kUntagged;
        if (counts && IsSpawnObject(child)) {
            Despawn(child);
        } else if (counts && IsSpawnClone(child)) {
            DespawnClone(child);
        } else {
            DespawnObjectTree(*child, children);
        }
    }
}

void SpawnPool::DetachObjectTree(const Transform& parent) {
    for (std::size_t i = parent.ChildCount(); i-- > 0;) {
        Transform* child = parent.Child(i);
        if (child == nullptr) continue;
        // The deeper ones leave first, so that each hangs directly below its group and doesn't
        // move along with its parent. This comes before the tag test, so tagged copies below an
        // untagged child are found too.
        DetachObjectTree(*child);
        if (child->Owner().Tag() == kUntagged) continue;
        if (IsSpawnObject(child)) {
            child->SetParent(group());
        } else if (IsSpawnClone(child)) {
            child->SetParent(cloneGroup());
        }
    }
}

void SpawnPool::OnFixedStep() {
    const engine::Time::Date now = engine::Time::Now();
    // Fixed steps come far more often than housekeeping is needed.
    if (now - lastCheck_ < kCheckTime) return;
    lastCheck_ = now;
    int cleared = 0;
    int empty = 0;
    ForEach(prefabPools_, [&](int id, PrefabPool& pool) {
        pool.OptimizePool(now, kFreeTime);
        // A cleared pool goes even if it still has parked copies; others must have run empty.
        if (!pool.IsCleared() && !pool.IsEmpty()) return;
        // Decided before `SelfDestruct`, which changes what these questions answer. A pool that is
        // both counts as cleared.
        ++(pool.IsCleared() ? cleared : empty);
        // Out of the map before its copies are destroyed, so a hook that spawns the same template
        // gets a new pool and not the dying one.
        prefabPools_.erase(id);
        pool.SelfDestruct();
    });
    ForEach(clonePools_, [&](int id, ClonePool& pool) {
        pool.OptimizeClonePool(now, kCloneFreeTime);
        // An empty clone pool has no copies left to destroy, so dropping it is enough.
        if (pool.IsEmpty()) clonePools_.erase(id);
    });
    for (auto& [type, pool] : cachePools_) pool.OptimizeCachePool(now, kCloneFreeTime);
    std::erase_if(cachePools_, [](const auto& entry) { return entry.second.IsEmpty(); });
    if (cleared + empty > 0) ReleaseMemory(cleared, empty);
}

// Removed pools add up until there are 20 and more than 60 seconds have passed since the last
// batch. If 25 have gathered by then, all 25 move to `batchedPools_` and the count starts again at
// 0.
void SpawnPool::ReleaseMemory(int cleared, int empty) {
    removedPools_ += cleared + empty;
    const float now = engine::Time::Real();
    const bool isBatch = removedPools_ >= kBatchPools && now - lastBatchSeconds_ > kBatchSeconds;
    if (isBatch) {
        lastBatchSeconds_ = now;
        batchedPools_ += std::exchange(removedPools_, 0);
    }
    // Ten batches of 20 make 200, which is not enough; the eleventh brings the full collection.
    if (batchedPools_ >= kFullCollectionPools) {
        batchedPools_ = 0;
        // Includes the unloading, hence the `else` below.
        ClearSystem();
    } else if (isBatch || cleared > 0) {
        // Pools that were told to clear don't wait for a batch; those that just ran empty do.
        UnloadUnusedAssets();
    }
}

void SpawnPool::ClearSystem() {
    UnloadUnusedAssets();
    malloc_trim(0);
}

// Unregisters first, so that hooks don't find the pool by its name, and stops the routines that
// wait to give copies back. Calling it again is harmless: the maps are empty, and another pool
// registered under the name stays.
void SpawnPool::DestroyPool() {
    CachePoolManager::Pools.Remove(*this);
    StopRoutines();
    // The exchange empties the member before the first copy is destroyed. Hooks may then add pools
    // without disturbing the loop, and the temporary map keeps the old pools alive until it ends.
    for (const auto& [id, pool] : std::exchange(prefabPools_, {})) pool->SelfDestruct();
    for (const auto& [id, pool] : std::exchange(clonePools_, {})) pool->SelfDestruct();
    cachePools_.clear();
}

}  // namespace game
