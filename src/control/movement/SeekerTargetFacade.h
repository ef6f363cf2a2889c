#pragma once

#include "control/movement/RotateTask.h"

namespace game {

class Ghost;

/// The static entry to `SeekerTargetComponent`. Without the actor or its component an operation
/// does nothing, or returns false.
class SeekerTargetFacade {
public:
    /// The actor faces the point and walks to it.
    static void SetTargetPoint(Ghost* ghost, engine::Vector3 point);
    /// True when it has a target point and no movement lock.
    static bool CheckCurInMove(Ghost* ghost);
    /// Runs the action as soon as the actor stands; without the component at once.
    static void AfterArrival(Ghost* ghost, engine::Action action);
    static void SetRotation(Ghost* ghost, const engine::Quaternion& rot, float duration,
                            const RotateTask::Callback& onCompAction = {},
                            DataPacket::Pointer param = nullptr);
    /// Turns until it faces the point.
    static void SetRotationByTran(Ghost* ghost, engine::Vector3 tgt, float duration,
                                  const RotateTask::Callback& onCompAction = {},
                                  DataPacket::Pointer param = nullptr);
};

}  // namespace game
