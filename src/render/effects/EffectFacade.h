#pragma once

#include <string>

#include "render/effects/DestroyForTime.h"

namespace game {

class Ghost;

/// Operations on effects that play, and the solidified state of actors: grey and motionless.
class EffectFacade {
public:
    /// Runs at the effect's next end. An object without a lifetime is left alone.
    static void SetEffectDestroyCallBack(const engine::SceneObject* eff,
                                         DestroyForTime::OnDestroyEffect callback);

    /// A positive `duration` solidifies on every tick for that long, so that parts which load
    /// meanwhile turn grey, too; the actor stays so until a call with 0 or less.
    static void Solidify(Ghost* ghost, float duration);
    /// An actor none of whose parts can turn grey is left alone.
    static void SolidifyImmediate(Ghost* ghost, bool state);
    /// For an actor that leaves, whose object may serve another one.
    static void EndSolidification(Ghost& ghost);
    /// The work of the timer with that name.
    static void refreshSolidification(Ghost* ghost, const std::string& keyName, float time);
};

}  // namespace game
