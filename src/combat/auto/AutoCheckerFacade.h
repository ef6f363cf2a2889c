#pragma once

namespace game {

/// Reaches the `AutoCheckerStatus` of an actor.
class AutoCheckerFacade {
public:
    /// Starts the cool-down of a potion that was used. -1 is the local player.
    static void SetMedicineTimeCountDown(int sid, int eid);
    /// The local player's seconds left for a `RecoveryType`; -1 before the first potion.
    static float GetItemCDTimeByType(int type);
};

}  // namespace game
