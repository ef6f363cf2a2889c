#pragma once

#include <optional>

#include "render/effects/ParamPool.h"

namespace game {

class Ghost;

/// The entry to an actor's `BuffEffectMgr`. Without one nothing happens, and nothing is found.
class BuffEffectMgrFacade {
public:
    static bool ContainsEffectByType(Ghost* ghost, int type);
    /// Brings the effects in line with the actor's effect mask.
    static void UpdateBuff(Ghost* ghost);
    static bool HasBuff(Ghost* ghost);
    static std::optional<EffectObjects> GetEffectObjs(Ghost* ghost, int effid);
};

}  // namespace game
