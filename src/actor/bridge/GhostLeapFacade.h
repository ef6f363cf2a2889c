#pragma once

#include "engine/base/Delegate.h"

namespace game {

class Ghost;

/// Leaps of any actor, which the hot-update module plays.
class GhostLeapFacade {
public:
    static void GhostLeap(Ghost* ghost, int jumpId, const engine::Action& onComp);
    static void CustomLeap(Ghost* ghost, float x, float y, float ordinate, float time,
                           const engine::Action& action);
    static void GhostLeapStart(Ghost* ghost);
    static void ClearLeapState(Ghost* ghost);
};

}  // namespace game
