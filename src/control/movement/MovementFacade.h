#pragma once

#include <cstdint>
#include <span>

#include "engine/base/Delegate.h"
#include "engine/base/Math.h"

namespace game {

class Ghost;
class Movement;
enum class GhostCantMoveReason;

/// The static entry to `Movement`, by entity id (-1 is the local player), actor or component.
/// Without the actor or its component an operation does nothing, and returns false, 0 or nothing.
/// Only the local player has the component; others move through `SeekerTargetFacade`.
class MovementFacade {
public:
    // ---- by entity id ----

    /// True while the actor has no movement lock.
    static bool CheckGhostCanMoveState(int eid = -1);
    /// `state` false adds the lock, true removes it.
    static void SetGhostCanMoveState(GhostCantMoveReason type, bool state, int eid = -1);
    static bool CheckGhostCurInManualOrChangeTo(int eid = -1);
    /// World units per second; -1 without the actor.
    static float GetGhostMoveSpeed(int eid = -1);
    /// Every id below 1 is the local player.
    static void ClearFollowPath(int eid = -1);

    // ---- by actor ----

    /// One frame of movement.
    static void UpdateMove(Ghost* ghost);
    /// The joystick's direction on the screen, x right and y up; zero when it is released.
    static void JotStickControl(Ghost* ghost, engine::Vector3 vVel);
    /// `MoveTo` for a living actor, without force.
    static void StartAutoMoveTo(Ghost* ghost, engine::Vector3 pos);
    /// Requests a path and walks it. Without `force` it is ignored while a search is pending.
    static void MoveTo(Ghost* ghost, engine::Vector3 vPos, bool force);
    /// Drops the path, with `full` also the leap portals and a jump.
    static void ClearFollowPath(Ghost* ghost, bool full);
    static void ClearLeapSeeker(Ghost* ghost);
    /// True when no path search is pending.
    static bool SearchPathState(Ghost* ghost);
    static bool HasPathPoint(Ghost* ghost);
    /// The index of the waypoint that is being walked to.
    static int GetPathWayPoint(Ghost* ghost);
    static bool CurInMoving(Ghost* ghost);
    static bool CurInManualOrChangeTo(Ghost* ghost);
    /// The whole test: game state, bans, locks, life and the running attack.
    static bool CheckGhostCanMove(Ghost* ghost);
    /// Turns at once, and keeps that facing.
    static void LookAtPos(Ghost* ghost, engine::Vector3 pos);
    /// No stop is reported for the present position.
    static void StopMove(Ghost* ghost);
    /// Shows the target-point marker; the zero vector removes it.
    static void SetSeekerEffect(Ghost* ghost, engine::Vector3 pos);

    // Placements on a server cell. `dir` is a step of 10 degrees, or -1 for the last one reported.
    static void MovePlayerByNet(Ghost* ghost, int x, int z, int dir);
    static void AsyncMovePlayerByNet(Ghost* ghost, int x, int z, int dir);
    static void AsyncMovePlayerByNetByPos(Ghost* ghost, engine::Vector3 pos, int dir);
    static void UpdPostionUnconditional(Ghost* ghost, int x, int z);
    /// The server has moved the player there, who stays, and tells it where he stands.
    static void IgnorePlace(Ghost* ghost, int x, int z);
    static void WarriorDash(Ghost* ghost, int x, int z, float duration, int dir,
                            const engine::Action& onComp);
    static void WarriorDashByPos(Ghost* ghost, engine::Vector3 pos, float duration, int dir,
                                 const engine::Action& onComp);

    // ---- by component ----

    /// Drops the path, a pending search and a dash.
    static void ClearFollowPath(Movement* move);
    static void SetSearchPathState(Movement* move, bool state);
    static bool SearchPathState(Movement* move);
    static bool HasPathPoint(Movement* move);
    /// The waypoints of the path; valid until it is dropped.
    static std::span<const engine::Vector3> GetPathPoint(Movement* move);
    /// A `MovementType`.
    static int GetMovementType(Movement* move);
    static bool CurInMoving(Movement* move);
    /// The server position of the last stop or placement.
    static engine::Vector2 GetOldPosition(Movement* move);
    /// `speed` is the server's attribute; 250 is 4.75 world units per second.
    static void SetPlayerMoveSpeed(Movement* move, std::int64_t speed);

    /// Calls back with whether a path from `posOri` ends within one unit of `posTar`.
    static void CheckCanMoveArrive(engine::Vector3 posOri, engine::Vector3 posTar,
                                   const engine::Delegate<void(bool)>& callBack);
};

}  // namespace game
