#include "control/movement/Movement.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

#include "actor/BasicInfoFacade.h"
#include "actor/GhostExtension.h"
#include "actor/SpeedAttribute.h"
#include "actor/anim/AnimatorExtension.h"
#include "actor/looks/HorseInfoMgr.h"
#include "control/movement/GroundPlane.h"
#include "control/movement/states/IdleState.h"
#include "control/movement/states/ManualState.h"
#include "control/movement/states/SeekerState.h"
#include "control/movement/states/StaticState.h"
#include "control/player/PlayerMoveControl.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/GameStateMgr.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/base/Time.h"
#include "net/messages/MessageFields.h"
#include "net/messages/SceneMessages.h"
#include "script/queries/FuncIdDefine.h"
#include "session/Global.h"
#include "world/map/ClientAndServerCoordinateConverter.h"
#include "world/map/GameMapManager.h"
#include "world/map/GameSceneManager.h"

namespace game {

using engine::Time;
using engine::Vector2;
using engine::Vector3;

namespace {

constexpr float kProbeLength = 0.25f;
constexpr float kLongestStep = 1024;   // longer than any map, whatever speed the server names
constexpr float kClimbLimit = 1.5f;    // a step up or down of this height is refused
constexpr float kTurnPerSecond = 720;  // degrees
constexpr int kMapEventFrames = 10;

float GroundHeight(float x, float z) {
    const GameMapManager* map = GameMapManager::Instance();
    return map != nullptr ? map->SampleHeightInterpolation(x, z) : 0;
}

/// Returns the ground point at that offset, unless it is too high or too low to step on.
std::optional<Vector3> Step(Vector3 from, float x, float z) {
    const float height = GroundHeight(from.x + x, from.z + z);
    if (std::abs(height - from.y) < kClimbLimit) return Vector3(from.x + x, height, from.z + z);
    return std::nullopt;
}

struct Advance {
    Vector3 end;
    bool isFree;  // to the whole length
};

/// Goes that way in probes, as far as each of them can be stepped on.
Advance AdvanceFrom(Vector3 from, Vector2 direction, float length) {
    for (float left = std::min(length, kLongestStep);; left -= kProbeLength) {
        const float probe = std::min(left, kProbeLength);
        const auto next = Step(from, direction.x * probe, direction.y * probe);
        if (!next) return {from, false};
        from = *next;
        if (left <= kProbeLength) return {from, true};
    }
}

std::int16_t CurrentScene() {
    return static_cast<std::int16_t>(GameSceneManager::Instance().SceneId());
}

std::int32_t WholeCell(float cell) { return static_cast<std::int16_t>(engine::ToInt(cell)); }

}  // namespace

// ---- life cycle ----

void Movement::InitComp(int eid, game::Ghost* ghost) {
    GhostComp::InitComp(eid, ghost);
    player_ = dynamic_cast<PlayerMoveControl*>(ghost);
    lastReportTime_ = Time::Game();
    InitSpeed();
    CreateMovementSystem();
    listenerName_ = fmt::format("Movement{}", eid);
    EventManager::Instance().RegistEvent(EventNameDefine::EVENT_Ghost_JUMP_STATE_CHANGE,
                                         listenerName_,
                                         EventHandler2::To<&Movement::OnJumpStateChanged>(this));
}

void Movement::DisComp() {
    EventManager::Instance().RemoveEvent(EventNameDefine::EVENT_Ghost_JUMP_STATE_CHANGE,
                                         listenerName_,
                                         EventHandler2::To<&Movement::OnJumpStateChanged>(this));
    CurInSeeking = false;
    SetSeekerEffect(Vector3(0));
}

void Movement::CreateMovementSystem() {
    auto standing = std::make_unique<StaticState>(*this);
    standing->AddTransition(Transition::Idle, StateID::IdleSearch);
    standing->AddTransition(Transition::Seeker, StateID::FollowPath);
    standing->AddTransition(Transition::Manual, StateID::ReactionManual);
    auto manual = std::make_unique<ManualState>(*this);
    manual->AddTransition(Transition::Static, StateID::KeepStatic);
    auto idle = std::make_unique<IdleState>(*this);
    idle->AddTransition(Transition::Static, StateID::KeepStatic);
    auto seeker = std::make_unique<SeekerState>(*this);
    seeker->AddTransition(Transition::Static, StateID::KeepStatic);
    seeker->AddTransition(Transition::Manual, StateID::ReactionManual);

    mVariables.moveSystem = std::make_unique<FSMSystem>(player_.get());
    mVariables.moveSystem->AddState(std::move(standing));
    mVariables.moveSystem->AddState(std::move(manual));
    mVariables.moveSystem->AddState(std::move(idle));
    mVariables.moveSystem->AddState(std::move(seeker));
}

PlayerMoveControl& Movement::playerControl() const { return *player_; }
engine::Transform& Movement::Body() const { return player_->GetTransform(); }

Vector2 Movement::ServerPosition() const {
    return ClientAndServerCoordinateConverter::ClientToServer(Body().Position());
}

void Movement::InitSpeed() {
    SetSpeed(PlayerInfoMgr::Instance().getEntityPAttr(FuncIdDefine::EP_attr_move_speed));
}

void Movement::SetSpeed(std::int64_t attribute) {
    mVariables.MoveSpeed = SpeedFromAttribute(attribute);
}

// ---- one frame ----

void Movement::OnMove() {
    FSMSystem& machine = *mVariables.moveSystem;
    if (!CheckGhostCanMove()) {
        PushAgainstLocks();
        machine.PerformTransition(Transition::Static);
        // A swing that follows another leaves no other time for it.
        ReportHalt();
        return;
    }
    UpdateHeight();
    DropReplacedPath();
    machine.CurrentState()->Reason();
    machine.CurrentState()->Act();
    UpdateMove();
    lockedPushSeconds_ = 0;
}

void Movement::PushAgainstLocks() {
    if (!mVariables.CurInManualOrChangeTo()) {
        lockedPushSeconds_ = 0;
        return;
    }
    if (lockedPushSeconds_ <= BreakLockTime) {
        lockedPushSeconds_ += Time::Frame();
    } else {
        player_->ClearAllCantMoveReason();
        lockedPushSeconds_ = 0;
    }
}

bool Movement::CheckGhostCanMove() {
    PlayerMoveControl& player = playerControl();
    return GameStateMgr::getState() == GameState::InGame &&
           !GhostExtension::IsForbiddenBehavior(&player, FuncIdDefine::CP_Forbid_Move) &&
           player.CheckGhostCanMove() && BasicInfoFacade::CheckIsAlive(&player) &&
           CheckSkillCanMove() && mVariables.MoveSpeed > 0;
}

bool Movement::CheckSkillCanMove() {
    PlayerMoveControl& player = playerControl();
    if (AnimatorExtension::IsOnActionAttack(&player, true)) {
        return !player.CheckGhostState(GhostStateType::SkillCantMove);
    }
    player.SetGhostState(GhostStateType::SkillCantMove, false);
    return true;
}

void Movement::UpdateHeight() {
    const Vector3 position = Body().Position();
    const float height = GroundHeight(position.x, position.z);
    if (height > 0 && height != GameMapManager::AirWallHeight && height != position.y) {
        Body().SetPosition({position.x, height, position.z});
    }
}

// ---- steps ----

void Movement::moveVel(Vector3 vVel) {
    if (!player_->CheckGhostCanMove() || player_->isDie()) return;
    if (vVel.x == 0 && vVel.y == 0) {
        mVariables.mMoveForward = Vector3(0);
        return;
    }
    const engine::SceneObject* rig = Global::Instance().Camera_Game_Root();
    const float cameraYaw = rig != nullptr ? YawOf(rig->GetTransform().Forward()) : 0;
    mVariables.mTurnEndAngle = std::fmod(cameraYaw + YawOf({vVel.x, 0, vVel.y}), 360.0f);
    mVariables.mMoveForward = YawRotation(mVariables.mTurnEndAngle) * engine::kForward;
}

Vector3 Movement::TryMovePos(Vector3 vVel, float fDelta) const {
    const Vector3 start = Body().Position();
    if (fDelta <= -kProbeLength) return start;
    const auto [reached, isFree] = AdvanceFrom(start, {vVel.x, vVel.z}, fDelta);
    if (isFree) return reached;
    const Vector3 alongX = AdvanceFrom(reached, {vVel.x, 0}, fDelta).end;
    return alongX != reached ? alongX : AdvanceFrom(reached, {0, vVel.z}, fDelta).end;
}

void Movement::MovePos(Vector3 vVel, float fDelta) { Body().SetPosition(TryMovePos(vVel, fDelta)); }

void Movement::LookAtPos(Vector3 pos) {
    const Vector3 direction = pos - Body().Position();
    Face(YawOf(direction.x == 0 && direction.z == 0 ? Body().Forward() : direction));
}

void Movement::Face(float yaw) {
    mVariables.mTurnEndAngle = yaw;
    Body().SetRotation(YawRotation(yaw));
}

void Movement::ChangedToRunAnim() {
    PlayerMoveControl& player = playerControl();
    const bool isBeforeLink = AnimatorExtension::IsOnActionAttack(&player, true);
    if (!isBeforeLink && AnimatorExtension::IsOnActionAttack(&player, false)) {
        AnimatorExtension::ForcePlayClip(&player, "idle", 1);  // cuts the rest of the attack
    }
    if (!isBeforeLink && !HorseInfoMgr::Instance().CheckRiderInChangeState(-1)) {
        player.playAction(GhostActionType::Run);
    }
}

// ---- reports to the server ----

void Movement::StopMove() { mVariables.oldPos = ServerPosition(); }

void Movement::UpdateMove() {
    PlayerMoveControl& player = playerControl();
    if (Time::Game() - lastReportTime_ > MoveDeltaTime &&
        !player.CheckGhostState(GhostStateType::Flying)) {
        lastReportTime_ = Time::Game();
        if (!ReportPosition()) return;
    }
    const float yaw = YawOf(Body().Forward());
    ReportDirection(yaw);
    if (AnimatorExtension::IsOnActionAttack(&player, true)) return;
    const float limit = Time::Frame() * kTurnPerSecond;
    const float missing = std::remainder(mVariables.mTurnEndAngle - yaw, 360.0f);
    Body().SetRotation(YawRotation(std::abs(missing) <= limit
                                       ? mVariables.mTurnEndAngle
                                       : yaw + std::copysign(limit, missing)));
}

bool Movement::ReportPosition() {
    const GameMapManager* map = GameMapManager::Instance();
    if (map == nullptr) return false;
    const bool isMoving = mVariables.mMoveForward != Vector3(0);
    const float reach = mVariables.MoveSpeed * MoveDeltaTime;
    const Vector3 position = Body().Position();
    const Vector3 next = isMoving && mVariables.Path ? PointAheadOnPath(reach)
                                                     : TryMovePos(mVariables.mMoveForward, reach);
    const Vector2 cell = ServerPosition();
    const Vector2 nextCell = ClientAndServerCoordinateConverter::ClientToServer(next);
    const float heightAhead = map->SampleHeight(next.x, next.z);
    // A path may lead into an invisible wall, which ends it there.
    if (map->CheckAirWallIntersect(cell, nextCell) ||
        heightAhead == GameMapManager::AirWallHeight || heightAhead <= 0 ||
        map->SampleHeight(position.x, position.z) <= 0) {
        return false;
    }
    // He may have come back there: the server then thinks that he is still on his way.
    if (cell == mVariables.oldPos && (isMoving || !isPlaceOutdated_)) return true;

    if (isMoving) {
        Send(MsgPlayerRunRequest{.sceneid = CurrentScene(),
                                 .posx = WholeCell(nextCell.x) * 100,
                                 .posy = WholeCell(nextCell.y) * 100});
        isPlaceOutdated_ = true;
    } else {
        ReportStop();
    }
    if (Time::FrameCount() - lastMapEventFrame_ > kMapEventFrames) {
        lastMapEventFrame_ = Time::FrameCount();
        EventConnLua& bus = EventConnLua::Instance();
        bus.PopDataPacket()->SetFloat(std::trunc(nextCell.x)).SetFloat(std::trunc(nextCell.y));
        bus.SendEvent(EventNameDefine::EVENT_MAP_DATA_UPD);
    }
    return true;
}

void Movement::ReportHalt() {
    if (isPlaceOutdated_ && GameStateMgr::getState() == GameState::InGame) ReportStop();
}

void Movement::ReportStop() {
    const Vector2 cell = ServerPosition();
    Send(MsgPlayerStopMoveRequest{.sceneid = CurrentScene(),
                                  .posx = engine::ToInt(cell.x * 100),
                                  .posy = engine::ToInt(cell.y * 100)});
    mVariables.oldPos = cell;
    isPlaceOutdated_ = false;
}

void Movement::ReportDirection(float yaw) {
    const auto dir = static_cast<std::int16_t>(engine::ToInt(yaw + 5) / 10 % 36);
    if (dir == mVariables.nOldDir) return;
    mVariables.nOldDir = dir;
    Send(MsgEntityTurnRequest{.dir = dir});
}

}  // namespace game
