#include "resource/pools/CopyPool.h"

#include <iterator>

namespace game {

CopyPool::CopyPool(SpawnPool& owner, engine::Transform& source, Copies& all)
    : owner_(owner), source_(&source), all_(all) {}

CopyPool::~CopyPool() {
    while (!IsEmpty()) Forget(parked_.empty() ? lent_.begin() : parked_.begin());
}

engine::Transform& CopyPool::Lend(engine::Transform& fresh) {
    lent_.push_back({fresh.InstanceId(), &fresh, this});
    all_[fresh.InstanceId()] = std::prev(lent_.end());
    return fresh;
}

engine::Transform* CopyPool::LendParked() {
    const auto copy = parked_.begin();
    engine::Transform* object = copy->object.get();
    if (object == nullptr) {
        Forget(copy);
        return nullptr;
    }
    lent_.splice(lent_.end(), parked_, copy);
    copy->isLent = true;
    ++copy->lending;
    return object;
}

bool CopyPool::Park(const engine::Transform& object) {
    const auto found = all_.find(object.InstanceId());
    if (found == all_.end()) return false;
    const auto copy = found->second;
    if (copy->pool != this || !copy->isLent) return false;
    parked_.splice(parked_.end(), lent_, copy);
    copy->isLent = false;
    copy->parkedAt = engine::Time::Now();
    return true;
}

void CopyPool::Forget(std::list<Copy>::iterator copy) {
    all_.erase(copy->id);
    (copy->isLent ? lent_ : parked_).erase(copy);
}

}  // namespace game
