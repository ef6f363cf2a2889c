/*
 * Runs the local player's actor between the event system, its own components and `PlayerInfoMgr`,
 * which holds its data. `InitPlayer` sets up what needs no model, `InitComp` adds the animation,
 * combat and movement components once a model is there, and `OnGhostDestroy` takes the listeners
 * off again. Each frame the timers run down, while the movement and combat reactions start or stop
 * them and choose the action that `playAction` stores and announces. The two routines that wait
 * for a skill's teleport moment take a placement number first, so that a later order from the
 * server overrides an earlier one.
 */
#include "control/player/PlayerMoveControl.h"

#include <algorithm>
#include <stdexcept>

#include "actor/BasicInfoFacade.h"
#include "actor/anim/AnimComponent.h"
#include "actor/anim/AnimatorDefine.h"
#include "actor/anim/AnimatorExtension.h"
#include "actor/bridge/ExtFacade.h"
#include "actor/looks/HorseInfoMgr.h"
#include "actor/registry/GhostMgr.h"
#include "actor/registry/GhostModelHide.h"
#include "actor/titles/HeadTitleFacade.h"
#include "combat/auto/AutoBattleMgr.h"
#include "combat/auto/AutoCheckerStatus.h"
#include "combat/commands/ActionControlMgr.h"
#include "combat/hits/BuffEffectMgr.h"
#include "combat/quests/HandleQuestMgr.h"
#include "combat/skills/CombatFacade.h"
#include "combat/skills/CombatSystem.h"
#include "control/camera/FbxCameraAnimation.h"
#include "control/movement/Movement.h"
#include "control/movement/MovementFacade.h"
#include "control/player/PlayerActionTrigger.h"
#include "control/player/PlayerControlUtils.h"
#include "control/player/PlayerFightControl.h"
#include "control/targeting/AutoSelectTarget.h"
#include "control/targeting/SceneTargetFacade.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/anim/StateMachine.h"
#include "engine/draw/RenderSettings.h"
#include "net/messages/Records.h"
#include "net/socket/Session.h"
#include "script/hotfix/ILDefine.h"
#include "script/mediators/LuaPlayerMediator.h"
#include "script/mediators/LuaTaskMediator.h"
#include "script/queries/FuncIdDefine.h"
#include "script/queries/LanguageMnager.h"
#include "script/queries/Query.h"
#include "session/Global.h"
#include "world/map/GameMapManager.h"
#include "world/map/GameSceneManager.h"

namespace game {

using engine::Vector3;
using Event = EventNameDefine;
using Self = PlayerMoveControl;

namespace {

// Registration and removal both pass this name along with an equal handler, so the two sides have
// to change together.
constexpr const char* kListener = "PlayerMoveControl";
constexpr float kSecondsToMount = 4;
constexpr int kDeductionText = 82279;

/// Asks the scripts about the character's class and gender.
DataPacket::Pointer QueryCharacter(std::string_view query) {
    // The login data is dereferenced at once, so a character must have been chosen before
    // `InitPlayer` runs.
    const PlayerInfo& character = *Session::mLoginCharInfo;
    return Query(query, int{character.mclass}, int{character.Gender});
}

// May end slightly below zero: 0.01 left and a frame of 0.03 gives -0.02, where it then stays.
// Test such a timer with `> 0`, not for equality with 0.
void CountDown(float& secondsLeft, float seconds) {
    if (secondsLeft > 0) secondsLeft -= seconds;
}

// Without a movement component there is nothing to number. The 0 is then of no use to the caller,
// as `IsLatest` refuses every placement while the component is missing.
unsigned BeginPlacement(PlayerMoveControl& player) {
    return player.m_movementSystem ? player.m_movementSystem->BeginPlacement() : 0;
}

/// False once the server has given the player a later place.
bool IsLatest(const engine::Handle<PlayerMoveControl>& player, unsigned placement) {
    // Suppose one move took number 7 and another took 8 while the first was waiting: the latest is
    // now 8, so the first gets false and gives up.
    return player && player->m_movementSystem &&
           player->m_movementSystem->LatestPlacement() == placement;
}

// Returns in the same way whether the moment came or the placement was overtaken. Callers
// therefore have to ask `IsLatest` again before they move the player.
engine::Routine WaitForTeleport(engine::Handle<PlayerMoveControl> player, unsigned placement) {
    // A body that is being swapped has no trigger; the server's placement must not be lost then.
    const engine::Handle trigger(PlayerActionTrigger::Of(player.get()));
    // With no active trigger, or with the flag already raised, the loop is not entered and no
    // frame is lost.
    while (trigger && trigger->IsActive() && !trigger->GetTeleportFlag()) {
        co_await engine::Wait::NextFrame();
        // Leaves without resetting the flag, which the routine with the later placement may still
        // be waiting for.
        if (!IsLatest(player, placement)) co_return;
    }
    // Uses the flag up; left raised, it would let the next wait pass before its own teleport
    // moment.
    if (trigger) trigger->ResetTeleportFlag();
}

}  // namespace

// ---- life cycle ----

PlayerMoveControl::PlayerMoveControl()
    : cameraDistance(GameMapManager::fCameraDis),
      cameraHeight(GameMapManager::fCameraH),
      cameraAngle(GameMapManager::vCameraAngle) {}

void PlayerMoveControl::InitPlayer() {
    GhostType = game::GhostType::GHOST_TYPE_PLAYER;
    ActionType = GhostActionType::Idle;
    EventManager& events = EventManager::Instance();
    events.RegistEvent(Event::EVENT_EQUIP_WING, kListener,
                       EventHandler1::To<&Self::OnEquipWing>(this));
    events.RegistEvent(Event::EVENT_REMOVE_WING, kListener,
                       EventHandler1::To<&Self::OnRemoveWing>(this));

    // Without an answer from the scripts the defaults remain: radius and height 1, and sound 0.
    if (const auto size = QueryCharacter("onGetPlayerRadiusAndHeightData")) {
        m_fRadius = size->GetFloat(0);
        m_fHeight = size->GetFloat(1);
    }
    if (const auto sound = QueryCharacter("onGetPlayerDeathSoundData")) SoundID = sound->GetInt(0);

    GhostMgr& ghosts = GhostMgr::Instance();
    // The copy hangs under `GhostMgr`, not under the player, so it does not move or vanish with
    // the player: `UpdateAttackTargetIndicator` runs each frame, and `OnGhostDestroy` destroys the
    // ring by hand.
    if (const engine::SceneObject* ring = ghosts.m_AttackTargetIndicator.get()) {
        m_AttackTargetIndicator = &engine::Instantiate(*ring, &ghosts.GetTransform());
        m_AttackTargetIndicator->SetActive(false);
    }
    m_BuffEffectMgr = std::make_shared<BuffEffectMgr>(
        &Owner(), BuffEffectMgr::OnStateChangeToOther::To<&Self::StateChangeToOther>(this),
        BuffEffectMgr::OnChangePlayerModel::To<&PlayerControlUtils::ChangePlayerModel>());
    engine::RenderSettings::Current().focus = &GetTransform();
    ActionControlMgr::Instance().InitManager(this);
}

void PlayerMoveControl::OnStarted() {
    using Handler = EventConnLuaHandler;
    // These go through `scriptEvents_`, so a single `HandleEvent(false)` at destruction covers the
    // whole table. A listener added to `EventManager` directly needs its own removal there.
    const std::pair<int, Handler> handlers[] = {
        {Event::EVENT_PLAYER_CAN_MOVE_STATE_CHANGE, Handler::To<&Self::OnAttackStateChanged>(this)},
        {Event::EVENT_PLAYER_ENTITY_ATTR_CHANGE, Handler::To<&Self::OnEntityAttrChange>(this)},
        {Event::EVENT_SEND_ATTACK_TARGET_CMD, Handler::To<&Self::OnAttackCmd>(this)},
        {Event::EVENT_PLAYER_LEVLE_UP, Handler::To<&Self::LevelUp>(this)},
        {Event::EVENT_SCENE_LOAD_COMPELTE, Handler::To<&Self::OnSceneChanged>(this)},
        {Event::EVENT_PLAYER_INFO_CHANGED, Handler::To<&Self::OnPlayerInfoChange>(this)}};
    for (const auto& [event, handler] : handlers) scriptEvents_.AddEvent(event, handler);
    EventManager::Instance().RegistEvent(
        Event::EVENT_CHANGED_AUTO_ATTACK_RANGE_POWER, kListener,
        EventHandler7::To<&Self::OnEventChangeAutoAttackRangePower>(this));
    // The attribute may have changed after the model was loaded, before this was registered.
    if (m_movementSystem) m_movementSystem->InitSpeed();

    GetOrAddComp<AutoSelectTarget>()->InitTargetInfo(
        AutoSelectTarget::Callback::To<&Self::setTarget>(this));
    GetOrAddComp<AutoCheckerStatus>();
    GetOrAddComp<GhostModelHide>();
}

// The components come first, because the actions and reactions that follow work on them. While
// `ActionType` is still the Idle set by `InitPlayer`, `playAction` returns at once for a living
// player.
void PlayerMoveControl::OnModelLoaded() {
    InitComp();
    if (BasicInfoFacade::CheckIsAlive(this)) return playAction(GhostActionType::Idle);
    // Who died before the model came lies there already.
    SetGhostState(GhostStateType::Die, true);
    // Does nothing if `ActionType` is Die already. The flag and the jump to "dieFrame" are
    // therefore set separately, and reach a newly loaded model in that case too.
    playAction(GhostActionType::Die);
    AnimatorExtension::SetBool(this, AnimatorDefine::Bool_Die, true);
    if (auto* machine = mModelPrefab()->Get<engine::StateMachine>()) machine->Play("dieFrame");
}

// Can run again for a later model, as components that exist are reused. The player is registered
// last, when all three pointers are set.
void PlayerMoveControl::InitComp() {
    m_animComponent = GetOrAddComp<AnimComponent>();
    m_combatSystem = GetOrAddComp<CombatSystem>();
    m_movementSystem = GetOrAddComp<Movement>();
    PlayerControlUtils::Resgiter(this);
}

// The handlers are bound to this object, so they have to go before it does; an event sent later
// would otherwise call into a destroyed player.
void PlayerMoveControl::OnGhostDestroy() {
    Ghost::OnGhostDestroy();
    ActionControlMgr::Instance().Dispose();
    PlayerControlUtils::Dispose();
    scriptEvents_.HandleEvent(false);
    EventManager& events = EventManager::Instance();
    events.RemoveEvent(Event::EVENT_CHANGED_AUTO_ATTACK_RANGE_POWER, kListener,
                       EventHandler7::To<&Self::OnEventChangeAutoAttackRangePower>(this));
    events.RemoveEvent(Event::EVENT_EQUIP_WING, kListener,
                       EventHandler1::To<&Self::OnEquipWing>(this));
    events.RemoveEvent(Event::EVENT_REMOVE_WING, kListener,
                       EventHandler1::To<&Self::OnRemoveWing>(this));
    engine::Destroy(m_AttackTargetIndicator.get());
    ResetAllComp();
}

// ---- frames ----

void PlayerMoveControl::OnUpdate() {
    Ghost::OnUpdate();
    // There is no animation component until the first model is loaded, but frames already run.
    if (m_animComponent) buffClip_.Watch(m_animComponent->AnimComp());
    UpdateAttackTargetIndicator();
    ClickTarget();
}

void PlayerMoveControl::OnUpdate(float deltaTime) {
    // Scripts raise these flags; both fall as soon as the animator has left the attack.
    if (m_bIsAttacking && !AnimatorExtension::IsOnActionAttack(this, false)) {
        m_bIsAttacking = m_bIsAttackDash = false;
    }
    CountDown(m_fAttackDashTimer, deltaTime);
    CountDown(m_fAttackDashCDTimer, deltaTime);
    // Not left to `CountDown`, because the moment of reaching zero matters: it happens in one
    // frame only, and the action changes there. `ActionType` is written directly, so `playAction`
    // neither starts an animation nor tells `ExtFacade`.
    if (m_fSingTimer > 0) {
        m_fSingTimer -= deltaTime;
        if (m_fSingTimer <= 0) ActionType = GhostActionType::Attack;
    }
    CountDownToMount(deltaTime);
}

void PlayerMoveControl::CountDownToMount(float seconds) {
    // A transformation, like a missing horse below, only pauses the countdown. With 1.5 seconds
    // left, the player still has 1.5 to walk after changing back.
    if (!secondsToMount_ || m_TransformModel) return;
    if (GetEntityProp(FuncIdDefine::EP_attr_horse_level) <= 0) return;
    *secondsToMount_ -= seconds;
    if (*secondsToMount_ > 0) return;
    // Emptied before the request, so one walk asks once; the next request needs a new report in
    // `MovementReaction`.
    secondsToMount_.reset();
    SendOnHorseReq();
}

void PlayerMoveControl::UpdateCamera() {
    if (!FbxCameraAnimation::IsAnyAnimating()) PlaceCamera();
}

void PlayerMoveControl::PlaceCamera() {
    const engine::SceneObject* root = Global::Instance().Camera_Game_Root();
    // Without a camera root there is nothing to place, and the settings simply wait for a later
    // call.
    if (root == nullptr) return;
    engine::Transform& rig = root->GetTransform();
    // Turned first: with the old rotation a new angle would show one frame from a wrong place.
    if (cameraAngle != Vector3(0)) rig.SetEulerDegrees(cameraAngle);
    // Steps back along the view from a point above the player. With the player at the origin,
    // height 2, distance 10 and a view along (0, -0.6, 0.8), the camera lands at (0, 8, -8).
    rig.SetPosition(GetTransform().Position() + engine::kUp * cameraHeight -
                    rig.Forward() * cameraDistance);
}

// ---- reactions ----

void PlayerMoveControl::playAction(GhostActionType type) {
    // Repeating the current action neither restarts its animation nor reports it again. To force a
    // restart, `ActionType` has to differ first.
    if (type == ActionType) return;
    // Stored before the two calls, so that whatever they trigger already reads the new action.
    ActionType = type;
    PlayerFightControl::playAction(type);
    ExtFacade::Instance().onGhostActionChanged(this, type);
}

void PlayerMoveControl::MovementReaction(MovementType movetype) {
    Ghost::MovementReaction(movetype);
    if (movetype == MovementType::SEEKER || movetype == MovementType::MANUAL) {
        AutoBattleMgr::Instance().SetNemesisState(false);
        // Every report of such a movement starts the full time again: after 3 seconds of walking,
        // a new report means 4 more.
        secondsToMount_ = kSecondsToMount;
        if (movetype == MovementType::MANUAL) {
            // Only steering by hand drops the skill that was lined up; a SEEKER walk keeps it.
            CombatFacade::SetPreUseSkill(m_combatSystem.get(), std::nullopt);
        }
    } else if (movetype != MovementType::None) {
        // Death ends a walk too, and standing still must not raise the dead.
        if (!isDie()) playAction(GhostActionType::Idle);
        // Outside the test for death, so a player who dies while walking does not ask for a horse
        // afterwards. `None` reaches neither branch and leaves the countdown running.
        secondsToMount_.reset();
    }
}

void PlayerMoveControl::CombatReaction(CombatState combatType, bool state) {
    Ghost::CombatReaction(combatType, state);
    // Only the start of an attack dismounts; the report of its end, with `state` false, changes
    // nothing here.
    if (combatType == CombatState::Attacking && state) {
        HorseInfoMgr::Instance().OffHorseImmediate(Eid());
    }
}

void PlayerMoveControl::RiderShowReaction(engine::SceneObject* horse) {
    Ghost::RiderShowReaction(horse);
    // Read after the base class has handled the change, so `OnRide` is asked about the new state.
    const bool stands =
        !OnRide() && !isDie() && !CurInMoving() && !CheckCombatState(CombatState::Attacking);
    // The dismount leads to "idle", for which a buff may have a clip of its own.
    if (stands) ShowBuffClip();
}

void PlayerMoveControl::GhostManualOperReaction(ManualOperType type) {
    // `Attack` tells which skills are orders: one that is refused changes nothing.
    if (type != ManualOperType::UseSkill) orders.Begin();
    EventConnLua::Instance().SendEvent(Event::EVENT_CLOSE_FLY_ICON);
    // Tapping a target keeps the current quest line, and so does any operation outside the open
    // world. The monster to kill is forgotten in every case.
    if (type != ManualOperType::ClickTarget && GameSceneManager::Instance().IsOpenWorld()) {
        LuaTaskMediator::SetDoingQuestLine(0);
    }
    HandleQuestMgr::Instance().SetKillMonsterSid(std::nullopt);
    HandleQuestMgr::SendNoNeedCheckQuest();
}

// ---- events ----

void PlayerMoveControl::OnAttackStateChanged(const DataPacket::Pointer& param) {
    if (!param) return;
    const auto reason = static_cast<GhostCantMoveReason>(param->GetInt(0));
    const bool canMove = param->GetBool(1);
    // `isDie` reads `ActionType`, which `playAction` would overwrite with Idle; without the test,
    // a movement ban would make a dead player count as alive.
    if (!canMove && !isDie()) playAction(GhostActionType::Idle);
    SetGhostCanMove(reason, canMove);
}

void PlayerMoveControl::OnEventChangeAutoAttackRangePower(const std::string& power) {
    // Text that is no number gives 0, not the initial value of 1.
    m_fAutoAttackPower = engine::ParseFloat(power).value_or(0);
}

void PlayerMoveControl::OnEntityAttrChange(const DataPacket::Pointer& param) {
    if (!param) return;
    // Field 0 is the attribute and field 1 its new value. Only the two attributes with a visible
    // effect are handled; the others pass without action.
    const int id = param->GetInt(0);
    const std::int64_t value = param->GetLong(1);
    if (id == FuncIdDefine::EP_attr_suit_effect_id) {
        ChangeMaterial(&Owner(), static_cast<int>(value));
    } else if (id == FuncIdDefine::EP_attr_move_speed) {
        SetPlayerMoveSpeed(value);
    }
}

void PlayerMoveControl::OnSceneChanged(const DataPacket::Pointer&) {
    // The player survives a change of scene, so orders, path, targets and the skill in use from
    // the old one must be dropped here. The idle time before auto battle also starts from zero.
    orders.Begin();
    m_fDuplicateSceneAutoAttackTime = 0;
    if (HasPathPoint()) ClearFollowPath();
    SceneTargetFacade::ResetSceneTargetInfo(this);
    CombatFacade::ClearUseSkillSid(this);
}

void PlayerMoveControl::OnPlayerInfoChange(const DataPacket::Pointer& param) {
    if (!param || param->GetInt(0) != PlayerInfoMgr::GeneRemoved) return;
    // Field 1 names the gene, and field 3 is 1 when its text should appear. Any other value clears
    // the text and hides it.
    const bool isShown = param->GetInt(3) == 1;
    if (!LuaPlayerMediator::GetGeneDeduction(param->GetInt(1))) return;
    HeadTitleFacade::SetDeduction(this, isShown ? LanguageMnager::Get(kDeductionText) : "",
                                  isShown);
}

// ---- data, which lives in PlayerInfoMgr ----

GhostComp* PlayerMoveControl::m_HeadTitleContainer() const {
    // Looked up on each call and not kept, so a title created later is found.
    return GetCompByStr(ILDefine::ILClassName_HeadTitleFunction);
}

int PlayerMoveControl::Eid() const { return GhostMgr::PlayerEid(); }
float PlayerMoveControl::MoveSpeed() const { return PlayerControlUtils::MoveSpeed(); }
int PlayerMoveControl::Level() const { return PlayerInfoMgr::Instance().getLvl(); }

engine::SceneObject* PlayerMoveControl::mModelPrefab() const {
    return PlayerInfoMgr::Instance().mModelPrefab();
}

std::string PlayerMoveControl::Name() const {
    return PlayerInfoMgr::Instance().getName().value_or("");
}

// Code that sets levels or names on any `Ghost` has to leave out the local player, since this
// override and the next one throw.
void PlayerMoveControl::SetLevel(int) {
    throw std::logic_error("Setting the local player's level is not implemented");
}

void PlayerMoveControl::SetName(const std::string&) {
    throw std::logic_error("Setting the local player's name is not implemented");
}

std::int64_t PlayerMoveControl::GetEntityProp(int id) const {
    return PlayerInfoMgr::Instance().getEntityPAttr(id);
}

void PlayerMoveControl::SetEntityProp(int id, std::int64_t data) {
    // Stored first: whatever the base class does in response then reads the new value through
    // `GetEntityProp`. The string version below keeps the same order.
    PlayerInfoMgr::Instance().setEntityAttr(id, data);
    Ghost::SetEntityProp(id, data);
}

std::string PlayerMoveControl::GetEntityStringProp(int type) const {
    return PlayerInfoMgr::Instance().GetEntityAttrStr(type);
}

void PlayerMoveControl::SetEntityStringProp(int id, const std::string& data) {
    PlayerInfoMgr::Instance().setEntityStrAttr(id, data);
    Ghost::SetEntityStringProp(id, data);
}

bool PlayerMoveControl::HasGene(int gid) const {
    return std::ranges::count(PlayerInfoMgr::Instance().getGeneList(), gid) > 0;
}

void PlayerMoveControl::AddGene(int gid, std::int64_t duration) {
    // A float holds whole numbers exactly only up to 16,777,216; longer durations may be rounded.
    PlayerInfoMgr::Instance().addGene(gid, static_cast<float>(duration));
}

void PlayerMoveControl::AddGeneData(int gid, int x, int y, int z) {
    PlayerInfoMgr::Instance().addGeneData(gid, x, y, z);
}

void PlayerMoveControl::RemoveGene(int gid) { PlayerInfoMgr::Instance().rmvGene(gid); }
void PlayerMoveControl::RemoveGeneData(int gid) { PlayerInfoMgr::Instance().rmvGeneData(gid); }

Vector3 PlayerMoveControl::GetGeneData(int gid) const {
    return PlayerInfoMgr::Instance().getGeneDataById(gid);
}

// ---- combat ----

float PlayerMoveControl::m_fSkillProtectTime() const {
    // The component is empty before the first model, so the facade can receive a null pointer
    // here, as in the movement getters below.
    return CombatFacade::GetProtectTime(m_combatSystem.get());
}

void PlayerMoveControl::SetSkillProtectTime(float seconds) {
    CombatFacade::SetProtectTime(m_combatSystem.get(), seconds);
}

// ---- movement ----

MovementType PlayerMoveControl::GetMovementType() const {
    return static_cast<MovementType>(MovementFacade::GetMovementType(m_movementSystem.get()));
}

bool PlayerMoveControl::HasPathPoint() const {
    return MovementFacade::HasPathPoint(m_movementSystem.get());
}

std::vector<Vector3> PlayerMoveControl::GetPathPoint() const {
    const auto points = MovementFacade::GetPathPoint(m_movementSystem.get());
    // Copied into a vector of its own, which the caller can keep while the path changes.
    return {points.begin(), points.end()};
}

bool PlayerMoveControl::CurInMoving() const {
    return MovementFacade::CurInMoving(m_movementSystem.get());
}

engine::Vector2 PlayerMoveControl::GetOldPosition() const {
    return MovementFacade::GetOldPosition(m_movementSystem.get());
}

void PlayerMoveControl::LookAtTarget(Vector3 pos) { MovementFacade::LookAtPos(this, pos); }
void PlayerMoveControl::ClearFollowPath() { MovementFacade::ClearFollowPath(this, /*full=*/false); }

void PlayerMoveControl::moveVel(Vector3 vVel) {
    if (m_movementSystem) m_movementSystem->moveVel(vVel);
}

void PlayerMoveControl::SetPlayerMoveSpeed(std::int64_t speed) {
    MovementFacade::SetPlayerMoveSpeed(m_movementSystem.get(), speed);
}

void PlayerMoveControl::movePlayerByNet(std::int16_t x, std::int16_t z, std::int16_t dir) {
    // Takes effect without waiting for a teleport moment, unlike `AsyncMovePlayerByNet`.
    MovementFacade::MovePlayerByNet(this, x, z, dir);
}

// Others host these routines too, and may outlive the player.

engine::Routine PlayerMoveControl::AsyncMovePlayerByNet(int x, int z, int dir) {
    // Made before the first wait. After it, `this` may be gone, so the rest of the routine goes
    // through `self` alone.
    const engine::Handle self(this);
    // Taken before the wait, so that a call arriving meanwhile gets a later number and this one
    // yields to it.
    const unsigned placement = BeginPlacement(*this);
    co_await WaitForTeleport(self, placement);
    if (IsLatest(self, placement)) MovementFacade::MovePlayerByNet(self.get(), x, z, dir);
}

engine::Routine PlayerMoveControl::AsyncWarriorDash(int x, int z, int dir, float duration,
                                                    engine::Action onComp) {
    const engine::Handle self(this);
    const unsigned placement = BeginPlacement(*this);
    co_await WaitForTeleport(self, placement);
    // An overtaken dash ends here without calling `onComp`, so nothing essential may depend on
    // that callback.
    if (!IsLatest(self, placement)) co_return;
    // `duration` comes before `dir` here, the reverse of this method's own order. Both are
    // numbers, so swapping them would still compile.
    MovementFacade::WarriorDash(self.get(), x, z, duration, dir, onComp);
}

void PlayerMoveControl::SendOnHorseReq() { PlayerControlUtils::SendOnHorseReq(); }

void PlayerMoveControl::Shake(const std::string& param, float speed) {
    PlayerControlUtils::Shake(param, speed);
}

Vector3 PlayerMoveControl::Beyond(const engine::Transform& transform, float distance) const {
    return PlayerControlUtils::Beyond(transform, distance, /*angleOffset=*/0);
}

}  // namespace game
