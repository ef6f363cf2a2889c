/*
 * Lends copies of one template, the parked ones before fresh ones, and takes them back below the
 * owner's group. Before a copy is parked or destroyed, the tagged lent copies below it go back to
 * their own pools, so that they don't share its end.
 */
#include "resource/pools/PrefabPool.h"

#include <fmt/format.h>

#include <stdexcept>

#include "resource/pools/CacheObjects.h"
#include "resource/pools/SpawnPool.h"

namespace game {

using engine::Transform;

Transform& PrefabPool::SpawnInstance(engine::Vector3 pos, engine::Quaternion rot) {
    if (parked_.empty()) {
        const Transform* group = owner_.group();
        // Zero and no rotation count as not given for a fresh copy. A parked one takes both values
        // as they are.
        if (group != nullptr && pos == engine::Vector3(0)) pos = group->Position();
        if (group != nullptr && rot == engine::kNoRotation) rot = group->Rotation();
        return Lend(engine::Instantiate(source_->Owner(), pos, rot).GetTransform());
    }
    Transform* copy = LendParked();
    if (copy == nullptr) {
        throw std::runtime_error("Make sure you didn't delete a despawned instance directly.");
    }
    SpawnPool::CheckEffectWatcher(copy->Owner());
    copy->SetPosition(pos);
    copy->SetRotation(rot);
    return *copy;
}

void PrefabPool::DespawnInstance(Transform& xform, bool bOnlyClear) {
    owner_.DespawnObjectTree(xform, SpawnPool::Children::Tagged);
    // An object that isn't lent here, such as one given back twice, keeps its place.
    if (Park(xform)) xform.SetParent(owner_.group(), false);
    // Once set it stays, whatever later calls pass.
    isOnlyClear_ |= bOnlyClear;
}

void PrefabPool::AddUnpooled(Transform& inst, bool despawn) {
    engine::SceneObject& object = inst.Owner();
    // Counted before this one joins: with two lent and one parked it gets "#004".
    object.SetName(object.Name() + fmt::format("#{:03}", lent_.size() + parked_.size() + 1));
    Lend(inst);
    // Only a lent copy can be parked, hence `Lend` first.
    if (despawn) Park(inst);
}

void PrefabPool::OptimizePool(engine::Time::Date now, std::chrono::seconds freeTime) {
    DestroyOld(now, freeTime, [this](Transform& copy) {
        owner_.DespawnObjectTree(copy, SpawnPool::Children::Tagged);
    });
}

void PrefabPool::SelfDestruct() {
    DestroyAll(
        [this](Transform& copy) { owner_.DespawnObjectTree(copy, SpawnPool::Children::Tagged); });
    if (const Transform* prefab = Source()) CacheObjects::RemoveCache(&prefab->Owner());
}

}  // namespace game
