#include "control/movement/MovementFacade.h"

#include "actor/BasicInfoFacade.h"
#include "actor/Ghost.h"
#include "actor/registry/GhostMgr.h"
#include "control/movement/Movement.h"
#include "world/map/ClientAndServerCoordinateConverter.h"

namespace game {

using engine::Vector2;
using engine::Vector3;

namespace {

Ghost* GhostOf(int eid) {
    return GhostMgr::Instance().GetGhost(eid == -1 ? GhostMgr::PlayerEid() : eid);
}

Movement* MovementOf(const Ghost* ghost) {
    return ghost != nullptr ? ghost->m_movementSystem.get() : nullptr;
}

glm::ivec2 CellOf(Vector3 position) {
    const Vector2 cell = ClientAndServerCoordinateConverter::ClientToServer(position);
    return {engine::ToInt(cell.x), engine::ToInt(cell.y)};
}

}  // namespace

// ---- by entity id ----

bool MovementFacade::CheckGhostCanMoveState(int eid) {
    const Ghost* ghost = GhostOf(eid);
    return ghost != nullptr && ghost->CheckGhostCanMove();
}

void MovementFacade::SetGhostCanMoveState(GhostCantMoveReason type, bool state, int eid) {
    if (Ghost* ghost = GhostOf(eid)) ghost->SetGhostCanMove(type, state);
}

bool MovementFacade::CheckGhostCurInManualOrChangeTo(int eid) {
    return CurInManualOrChangeTo(GhostOf(eid));
}

float MovementFacade::GetGhostMoveSpeed(int eid) {
    const Ghost* ghost = GhostOf(eid);
    return ghost != nullptr ? ghost->MoveSpeed() : -1;
}

void MovementFacade::ClearFollowPath(int eid) {
    ClearFollowPath(MovementOf(GhostOf(eid < 1 ? -1 : eid)));
}

// ---- by actor ----

void MovementFacade::UpdateMove(Ghost* ghost) {
    if (Movement* move = MovementOf(ghost)) move->OnMove();
}

void MovementFacade::JotStickControl(Ghost* ghost, Vector3 vVel) {
    if (Movement* move = MovementOf(ghost)) move->mVariables.ManualDir = vVel;
}

void MovementFacade::StartAutoMoveTo(Ghost* ghost, Vector3 pos) {
    if (BasicInfoFacade::CheckIsAlive(ghost)) MoveTo(ghost, pos, /*force=*/false);
}

void MovementFacade::MoveTo(Ghost* ghost, Vector3 vPos, bool force) {
    Movement* move = MovementOf(ghost);
    if (move != nullptr && (force || SearchPathState(move))) move->MoveTo(vPos);
}

void MovementFacade::ClearFollowPath(Ghost* ghost, bool full) {
    Movement* move = MovementOf(ghost);
    if (move == nullptr) return;
    if (full) {
        move->ClearLeapSeeker();
        move->ClearJumpState();
    }
    move->ClearFollowPath();
}

void MovementFacade::ClearLeapSeeker(Ghost* ghost) {
    if (Movement* move = MovementOf(ghost)) move->ClearLeapSeeker();
}

bool MovementFacade::SearchPathState(Ghost* ghost) { return SearchPathState(MovementOf(ghost)); }
bool MovementFacade::HasPathPoint(Ghost* ghost) { return HasPathPoint(MovementOf(ghost)); }
bool MovementFacade::CurInMoving(Ghost* ghost) { return CurInMoving(MovementOf(ghost)); }

int MovementFacade::GetPathWayPoint(Ghost* ghost) {
    Movement* move = MovementOf(ghost);
    return HasPathPoint(move) ? static_cast<int>(move->mVariables.currentWaypoint) : 0;
}

bool MovementFacade::CurInManualOrChangeTo(Ghost* ghost) {
    const Movement* move = MovementOf(ghost);
    return move != nullptr && move->mVariables.CurInManualOrChangeTo();
}

bool MovementFacade::CheckGhostCanMove(Ghost* ghost) {
    Movement* move = MovementOf(ghost);
    return move != nullptr && move->CheckGhostCanMove();
}

void MovementFacade::LookAtPos(Ghost* ghost, Vector3 pos) {
    if (Movement* move = MovementOf(ghost)) move->LookAtPos(pos);
}

void MovementFacade::StopMove(Ghost* ghost) {
    if (Movement* move = MovementOf(ghost)) move->StopMove();
}

void MovementFacade::SetSeekerEffect(Ghost* ghost, Vector3 pos) {
    if (Movement* move = MovementOf(ghost)) move->SetSeekerEffect(pos);
}

void MovementFacade::MovePlayerByNet(Ghost* ghost, int x, int z, int dir) {
    if (Movement* move = MovementOf(ghost)) move->movePlayerByNet(x, z, dir);
}

void MovementFacade::AsyncMovePlayerByNet(Ghost* ghost, int x, int z, int dir) {
    if (Movement* move = MovementOf(ghost)) move->AsyncMovePlayerByNet(x, z, dir);
}

void MovementFacade::AsyncMovePlayerByNetByPos(Ghost* ghost, Vector3 pos, int dir) {
    const glm::ivec2 cell = CellOf(pos);
    AsyncMovePlayerByNet(ghost, cell.x, cell.y, dir);
}

void MovementFacade::UpdPostionUnconditional(Ghost* ghost, int x, int z) {
    if (Movement* move = MovementOf(ghost)) move->UpdPostionUnconditional(x, z);
}

void MovementFacade::IgnorePlace(Ghost* ghost, int x, int z) {
    if (Movement* move = MovementOf(ghost)) move->IgnorePlace(x, z);
}

void MovementFacade::WarriorDash(Ghost* ghost, int x, int z, float duration, int dir,
                                 const engine::Action& onComp) {
    if (Movement* move = MovementOf(ghost)) move->WarriorDash(x, z, dir, duration, onComp);
}

void MovementFacade::WarriorDashByPos(Ghost* ghost, Vector3 pos, float duration, int dir,
                                      const engine::Action& onComp) {
    const glm::ivec2 cell = CellOf(pos);
    WarriorDash(ghost, cell.x, cell.y, duration, dir, onComp);
}

// ---- by component ----

void MovementFacade::ClearFollowPath(Movement* move) {
    if (move != nullptr) move->ClearFollowPath();
}

void MovementFacade::SetSearchPathState(Movement* move, bool state) {
    if (move != nullptr) move->mVariables.SearchPathComplete = state;
}

bool MovementFacade::SearchPathState(Movement* move) {
    return move != nullptr && move->mVariables.SearchPathComplete;
}

bool MovementFacade::HasPathPoint(Movement* move) {
    return move != nullptr && move->mVariables.Path.has_value();
}

std::span<const Vector3> MovementFacade::GetPathPoint(Movement* move) {
    if (!HasPathPoint(move)) return {};
    return *move->mVariables.Path;
}

int MovementFacade::GetMovementType(Movement* move) {
    return move != nullptr ? static_cast<int>(move->mVariables.moveSystem->CurrentStateID()) : 0;
}

bool MovementFacade::CurInMoving(Movement* move) {
    return move != nullptr && move->mVariables.moveSystem->CurrentStateID() != StateID::KeepStatic;
}

Vector2 MovementFacade::GetOldPosition(Movement* move) {
    return move != nullptr ? move->mVariables.oldPos : Vector2(0);
}

void MovementFacade::SetPlayerMoveSpeed(Movement* move, std::int64_t speed) {
    if (move != nullptr) move->SetSpeed(speed);
}

void MovementFacade::CheckCanMoveArrive(Vector3 posOri, Vector3 posTar,
                                        const engine::Delegate<void(bool)>& callBack) {
    if (!callBack) return;
    if (Movement* move = MovementOf(GhostMgr::Instance().Player())) {
        move->CheckCanMoveArrive(posOri, posTar, callBack);
    } else {
        callBack(false);
    }
}

}  // namespace game
