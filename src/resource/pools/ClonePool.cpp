#include "resource/pools/ClonePool.h"

#include <algorithm>

#include "resource/pools/SpawnPool.h"

namespace game {

using engine::Transform;

Transform& ClonePool::SpawnInstance() {
    while (!parked_.empty()) {
        Transform* clone = LendParked();
        if (clone == nullptr) continue;  // destroyed by somebody who does not know the pool
        clone->SetLocalScale(source_->LocalScale());
        SpawnPool::CheckEffectWatcher(clone->Owner());
        return *clone;
    }
    return Lend(engine::Instantiate(source_->Owner()).GetTransform());
}

void ClonePool::DespawnInstance(Transform& trans) {
    owner_.DetachObjectTree(trans);
    if (Park(trans)) trans.SetParent(owner_.cloneGroup());
}

void ClonePool::OptimizeClonePool(engine::Time::Date now, std::chrono::seconds freeTime) {
    DestroyOld(now, freeTime, [this](Transform& clone) {
        owner_.DespawnObjectTree(clone, SpawnPool::Children::All);
    });
}

void ClonePool::SelfDestruct() {
    DestroyAll([this](Transform& clone) { owner_.DetachObjectTree(clone); });
}

void ClonePool::CopyTransform(const Transform* transPrefab, Transform* transCopy) {
    if (transPrefab == nullptr || transCopy == nullptr) return;
    transCopy->SetLocalPosition(transPrefab->LocalPosition());
    transCopy->SetLocalRotation(transPrefab->LocalRotation());
    transCopy->SetLocalScale(transPrefab->LocalScale());
    for (std::size_t i = 0; i < std::min(transPrefab->ChildCount(), transCopy->ChildCount()); ++i) {
        const Transform* source = transPrefab->Child(i);
        Transform* copy = transCopy->Child(i);
        if (source->ChildCount() == copy->ChildCount()) CopyTransform(source, copy);
    }
}

}  // namespace game
