#pragma once

#include <chrono>
#include <list>
#include <memory>
#include <unordered_map>

#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"

namespace game {

class SpawnPool;

/// The copies of one scene object: those that are lent, and the parked ones, oldest first. A copy
/// keeps its entry for life, so that lending and taking back allocate nothing.
///
/// Making, moving and destroying a copy runs its components' hooks, and these may call the spawn
/// pool again, even `DestroyPool`. So whoever calls a pool shares it for that call.
class CopyPool : public std::enable_shared_from_this<CopyPool> {
public:
    struct Copy {
        int id;
        engine::Handle<engine::Transform> object;
        CopyPool* pool;
        bool isLent = true;
        engine::Time::Date parkedAt{};
        unsigned lending = 0;  // another number each time
    };
    /// Those of all pools of one kind, by their instance ids.
    using Copies = std::unordered_map<int, std::list<Copy>::iterator>;

    CopyPool(SpawnPool& owner, engine::Transform& source, Copies& all);
    CopyPool(const CopyPool&) = delete;
    CopyPool& operator=(const CopyPool&) = delete;

    /// Null once it is destroyed.
    engine::Transform* Source() const { return source_.get(); }
    bool IsLending() const { return !lent_.empty(); }
    bool IsEmpty() const { return lent_.empty() && parked_.empty(); }

protected:
    ~CopyPool();

    engine::Transform& Lend(engine::Transform& fresh);
    /// The one that was parked first, or null when somebody has destroyed it meanwhile.
    engine::Transform* LendParked();
    /// Only what is lent here. It still has to be hung below an inactive object.
    bool Park(const engine::Transform& copy);

    /// Also forgets the copies that others have destroyed. `free` comes before each end, to save
    /// what others still use below the copy.
    template <class F>
    void DestroyOld(engine::Time::Date now, std::chrono::seconds freeTime, const F& free) {
        for (auto copy = lent_.begin(); copy != lent_.end();) {
            const auto at = copy++;
            if (!at->object) Forget(at);
        }
        while (!parked_.empty() && now - parked_.front().parkedAt > freeTime) {
            Destroy(parked_.begin(), free);
        }
    }
    template <class F>
    void DestroyAll(const F& free) {
        // `free` may park further copies, those that hang below the destroyed one.
        while (!IsEmpty()) Destroy(parked_.empty() ? lent_.begin() : parked_.begin(), free);
    }

    SpawnPool& owner_;
    engine::Handle<engine::Transform> source_;
    std::list<Copy> lent_;
    std::list<Copy> parked_;

private:
    void Forget(std::list<Copy>::iterator copy);
    template <class F>
    void Destroy(std::list<Copy>::iterator copy, const F& free) {
        const engine::Handle<engine::Transform> object = copy->object;
        Forget(copy);
        if (object) free(*object);
        if (object) engine::DestroyNow(&object->Owner());
    }

    Copies& all_;
};

}  // namespace game
