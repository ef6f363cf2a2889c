/*
 * Turns requests for the player into queued commands or into direct walks. A command is written
 * cell by cell into a pooled packet and handed to `HandleBehaviours` under a key; the cells carry
 * no names, so writer and reader must agree on their order and types. Walks to a position in the
 * current map skip the queue and go to the movement code, if asked only after the current attack
 * has ended. A walk delayed in this way starts only if its order is still the latest.
 */
#include "combat/commands/ActionFacade.h"

#include <utility>

#include "actor/Ghost.h"
#include "actor/anim/AnimatorExtension.h"
#include "combat/auto/AutoBattleMgr.h"
#include "combat/commands/AttackTargetAction.h"
#include "combat/commands/HandleBehaviours.h"
#include "control/movement/MovementFacade.h"
#include "control/player/PlayerDeriveFacade.h"
#include "core/events/DataPacketPool.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Coroutine_Runner.h"
#include "engine/path/PathFinder.h"
#include "script/hotfix/ILDefine.h"
#include "script/queries/FuncIDMgr.h"
#include "session/GameMain.h"
#include "world/map/ClientAndServerCoordinateConverter.h"

namespace game {

namespace {

using Pool = DataPacketPool;

/// Cell 0 of the packet of `ActionKey::FindTarget`.
enum FindKind : int { ByPosition = 0, ByActor = 1 };

// Clears the attack, then waits at least one frame and until `CheckIsOnAttack` agrees. The
// `CancelAttack` state is set for the whole wait, and `FetchItemManager` reads it so as not to
// begin a second one.
engine::Routine WaitToStopAttack(engine::Action callback, bool needMove) {
    // Held as a handle and not as a plain pointer, because the player can disappear between two
    // frames.
    const engine::Handle<Ghost> player = PlayerDeriveFacade::GetPlayerGhost();
    if (!player) co_return;
    player->ClearAttackState();
    player->SetGhostState(GhostStateType::CancelAttack, true);
    do {
        co_await engine::Wait::NextFrame();
    } while (!ActionFacade::CheckIsOnAttack(needMove));
    // The wait also ends when the player has gone, so the handle is tested again. The callback
    // runs even then and has to cope with a missing player.
    if (player) player->SetGhostState(GhostStateType::CancelAttack, false);
    callback();
}

}  // namespace

void ActionFacade::Super_StopCmd(bool allCmd) { HandleBehaviours::Instance().StopCmd(allCmd); }

bool ActionFacade::Super_CheckMatchActionOnAct(int key) {
    return HandleBehaviours::Instance().CheckMatchActionOnAct(key);
}

void ActionFacade::FindTarget(engine::Vector3 pos, bool cancelAttack) {
    const engine::Vector2 cell = ClientAndServerCoordinateConverter::ClientToServer(pos);
    FindTarget(cell.x, cell.y, cancelAttack);
}

void ActionFacade::FindTarget(float x, float y, bool cancelAttack) {
    // Comes before either way is taken, so that delayed steps of earlier orders see that they are
    // outdated and `WalkAfterAttack` captures the number of this one.
    PlayerDeriveFacade::BeginOrder();
    if (!cancelAttack) return FindPath(x, y);
    WalkAfterAttack(ClientAndServerCoordinateConverter::ServerToClient({x, y}));
}

// The number is copied now and compared when the swing is over. If it was 5 and is 6 by then,
// another order has come in between and this walk is dropped. The player is looked up only at that
// moment as well.
void ActionFacade::WalkAfterAttack(engine::Vector3 pos) {
    const auto walk = [pos, order = PlayerDeriveFacade::LatestOrder()] {
        if (PlayerDeriveFacade::LatestOrder() != order) return;
        MovementFacade::StartAutoMoveTo(PlayerDeriveFacade::GetPlayerGhost(), pos);
    };
    Player_CancelAttack(engine::Action::Closure(walk), /*need_move=*/true);
}

// Sets out at once without waiting for a swing, and does nothing when there is no player.
void ActionFacade::FindPath(float x, float y) {
    if (Ghost* player = PlayerDeriveFacade::GetPlayerGhost()) {
        MovementFacade::StartAutoMoveTo(player,
                                        ClientAndServerCoordinateConverter::ServerToClient({x, y}));
    }
}

void ActionFacade::FindTargetByCurMapPosition(float x, float y, int ghost_sid) {
    FindTargetByMapPosition(GameMain::Instance()->mSceneId(),
                            FuncIDMgr::Instance().GetFuncID("SceneProp.seWorldScene"), x, y,
                            ghost_sid);
}

void ActionFacade::FindTargetByMapPosition(int mapId, std::int16_t reason, float x, float y,
                                           int ghost_sid) {
    // The cells are kind, map, reason, x, y and static id. The reason is a short among ints and
    // floats, so a changed type matters to the reader as much as a changed order.
    const int packet = Pool::newDataPacket();
    Pool::SetInt(packet, ByPosition);
    Pool::SetInt(packet, mapId);
    Pool::SetShort(packet, reason);
    Pool::SetFloat(packet, x);
    Pool::SetFloat(packet, y);
    Pool::SetInt(packet, ghost_sid);
    FindTarget_Create(packet);
}

void ActionFacade::FindTargetByStaticId(int ghostId, std::int16_t reason) {
    FindTargetByStaticIdAndType(/*ghostType=*/-1, ghostId, reason, /*batch=*/-1);
}

void ActionFacade::FindTargetByStaticIdAndType(int ghostType, int ghostId, std::int16_t reason,
                                               int batch) {
    // The packet varies in length, and the flag in its second cell tells the reader how. With type
    // 3 the cells are 1, true, reason, 3, id, batch; with -1 they are 1, false, reason, id, batch.
    const bool hasType = ghostType != -1;
    const int packet = Pool::newDataPacket();
    Pool::SetInt(packet, ByActor);
    Pool::SetBool(packet, hasType);
    Pool::SetShort(packet, reason);
    if (hasType) Pool::SetInt(packet, ghostType);
    Pool::SetInt(packet, ghostId);
    Pool::SetInt(packet, batch);
    FindTarget_Create(packet);
}

void ActionFacade::FindTarget_Create(int dpIdx) {
    HandleBehaviours::Instance().ReceiveCmd(ActionKey::FindTarget, dpIdx,
                                            ILDefine::ILClassName_FindTargetAction);
}

void ActionFacade::HandleQuest(int sid, bool force) {
    auto& bus = EventConnLua::Instance();
    // `SendEvent` is given no packet, so the one filled here belongs to the event sent right after
    // it. Keep the two lines together.
    bus.PopDataPacket()->SetInt(sid);
    bus.SendEvent(EventNameDefine::EVENT_SHOW_FLY_ICON);

    const int packet = Pool::newDataPacket();
    Pool::SetInt(packet, sid);
    Pool::SetBool(packet, force);
    HandleBehaviours::Instance().ReceiveCmd(ActionKey::HandleQuest, packet,
                                            ILDefine::ILClassName_HandleQuestAction);
}

// Both overloads use the same key, and the first cell tells the reader whether a number or a
// string follows.
void ActionFacade::AttackTarget(int num) {
    const int packet = Pool::newDataPacket();
    Pool::SetInt(packet, AttackTargetAction::AnyMonsters);
    Pool::SetInt(packet, num);
    HandleBehaviours::Instance().ReceiveCmd(ActionKey::AttackTarget, packet);
}

void ActionFacade::AttackTarget(const std::string& format) {
    const int packet = Pool::newDataPacket();
    Pool::SetInt(packet, AttackTargetAction::ListedMonsters);
    Pool::SetString(packet, format);
    HandleBehaviours::Instance().ReceiveCmd(ActionKey::AttackTarget, packet);
}

void ActionFacade::AutoGuaji(bool state, bool showNotify) {
    const int packet = Pool::newDataPacket();
    Pool::SetBool(packet, state);
    Pool::SetBool(packet, showNotify);
    HandleBehaviours::Instance().ReceiveCmd(ActionKey::AutoGuaji, packet);
}

void ActionFacade::ExecuteAction(engine::Action act) {
    // An empty action is not queued, so there is nothing to call later.
    if (!act) return;
    const int packet = Pool::newDataPacket();
    Pool::SetObject(packet, std::move(act));
    HandleBehaviours::Instance().ReceiveCmd(ActionKey::Execute, packet);
}

// `actName` goes where other commands pass the name of a script class, so the caller chooses what
// handles the packet.
void ActionFacade::ILRAction(const std::string& actName, engine::Action act,
                             const std::string& str) {
    if (!act) return;
    const int packet = Pool::newDataPacket();
    Pool::SetObject(packet, std::move(act));
    Pool::SetString(packet, str);
    HandleBehaviours::Instance().ReceiveCmd(ActionKey::TestIlr, packet, actName);
}

// Goes straight to the auto battle and not through the command queue, unlike `AutoGuaji`.
void ActionFacade::ChangeGuajiState(bool state, bool clearCmd, bool notify, bool force,
                                    engine::Action callback) {
    AutoBattleMgr::Instance().ChangeAutoState(state, clearCmd, notify, force, std::move(callback));
}

// The callback runs within this call when there is nothing to wait for, and otherwise some frames
// later. Callers must be ready for both and capture what they need by value.
void ActionFacade::Player_CancelAttack(engine::Action callback, bool need_move) {
    if (CheckIsOnAttack(need_move)) return callback();
    Coroutine_Runner::Instance->StartRoutine(WaitToStopAttack(std::move(callback), need_move));
}

// True means that there is nothing to wait for: no attack is playing and, with `needMove`, the
// path finder is active. A missing player also gives true, which keeps `WaitToStopAttack` from
// looping forever.
bool ActionFacade::CheckIsOnAttack(bool needMove) {
    Ghost* player = PlayerDeriveFacade::GetPlayerGhost();
    if (player == nullptr) return true;
    return !AnimatorExtension::IsOnActionAttack(player, true) &&
           (!needMove || engine::PathFinder::IsActive());
}

}  // namespace game
