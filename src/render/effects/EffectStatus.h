#pragma once

#include "render/effects/DestroyForTime.h"
#include "render/effects/EffectDetailInfo.h"

namespace game {

/// The effect pool's record of one instance.
class EffectStatus {
public:
    EffectStatus(engine::SceneObject* go, bool isfree, float lifetime)
        : eff(go), isFree(isfree), lifeTime(lifetime) {}

    engine::Handle<engine::SceneObject> eff;
    bool isFree;
    float lifeTime;           // seconds that it still waits for a reuse, while it is free
    bool isResident = false;  // waits as good as for ever

    // Null when the instance is gone.
    DestroyForTime* DesForTime() const { return Cached(lifetime_); }
    EffectDetailInfo* EffectDetail() const { return Cached(detail_); }

private:
    template <class T>
    T* Cached(engine::Handle<T>& cache) const {
        if (!cache && eff) cache = eff->Get<T>();
        return cache.get();
    }

    mutable engine::Handle<DestroyForTime> lifetime_;
    mutable engine::Handle<EffectDetailInfo> detail_;
};

}  // namespace game
