#include "combat/auto/AutoBattleMgr.h"

#include <utility>

#include "actor/GhostBase.h"
#include "combat/auto/AttackTargetMgr.h"
#include "combat/auto/AutoBattleTool.h"
#include "combat/auto/FetchItemManager.h"
#include "combat/commands/ActionFacade.h"
#include "control/player/PlayerDeriveFacade.h"
#include "control/player/PlayerMoveControl.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Coroutine_Runner.h"
#include "core/frame/Updater.h"
#include "data/Notices.h"
#include "script/lua/ScriptCalls.h"
#include "script/mediators/LuaFindTargetMediator.h"
#include "script/queries/LanguageMnager.h"
#include "script/queries/LuaColorManager.h"

namespace game {

namespace {

constexpr const char* kOwner = "AutoBattleMgr";

using Operation = AutoBattleTool::AutoBattleOperateType;

bool Step(Operation type) { return AutoBattleTool::Instance().HandleAutoControl(type); }

}  // namespace

void AutoBattleMgr::InitManager(PlayerMoveControl* pmc) {
    if (pmc == nullptr) return;
    player_ = pmc;
    AttackTargetMgr::Instance().InitManager(pmc);
    AutoBattleTool::Instance().Init(pmc);
    FetchItemManager::Instance().InitManager(pmc);
    events_.AddEvent(EventNameDefine::EVENT_CHANGE_AUTO_BATTLE_STATE,
                     EventConnLuaHandler::To<&AutoBattleMgr::OnAutoStateChange>(this));
    const auto onLeave = EventConnLuaHandler::To<&AutoBattleMgr::OnLeaveScene>(this);
    events_.AddEvent(EventNameDefine::EVENT_LOGOUT_GAME, onLeave);
    events_.AddEvent(EventNameDefine::EVENT_SCENE_START_CHANGE, onLeave);
    Updater::Instance().AddUpdate(kOwner, engine::Action::To<&AutoBattleMgr::SyncAutoCheck>(this));
}

void AutoBattleMgr::clearWork() {
    Updater::Instance().RemoveUpdate(kOwner,
                                     engine::Action::To<&AutoBattleMgr::SyncAutoCheck>(this));
    gate_.Stop();
    events_.HandleEvent(false);
    player_ = nullptr;
    isChanging_ = isOn_ = isInManual_ = isNemesisConfirmed_ = isBeforeAutoBattle = false;
    AutoBattleTool::Instance().Dispose();
    AttackTargetMgr::Instance().Dispose();
    FetchItemManager::Instance().Dispose();
}

void AutoBattleMgr::ChangeAutoState(bool state, bool clearCmd, bool notify, bool force,
                                    engine::Action callback) {
    lastNotify_ = notify;
    const Change change{state, clearCmd, std::move(callback)};
    if (force) {
        TrulyChangeState(change);
    } else if (state) {
        StartGate(change);
    } else {
        StopAutoBattleActions(engine::Action::Closure([this, change] { StartGate(change); }));
    }
}

void AutoBattleMgr::StartGate(const Change& change) {
    if (std::exchange(isChanging_, true)) return;
    const engine::RoutineHandle started = Coroutine_Runner::Instance->StartRoutine(Gate(change));
    if (started.IsRunning()) gate_ = started;
}

engine::Routine AutoBattleMgr::Gate(Change change) {
    while (!AutoBattleTool::Instance().BeforeChange()) co_await engine::Wait::NextFrame();
    isChanging_ = false;
    TrulyChangeState(change);
}

void AutoBattleMgr::TrulyChangeState(const Change& change) {
    isBeforeAutoBattle = isOn_ && !change.state;
    isOn_ = change.state;
    isInManual_ = false;
    listeners_(change.state);
    if (!PlayerDeriveFacade::GetGhostExistState()) return;

    PlayerDeriveFacade::BeginOrder();
    if (!change.state) {
        PlayerDeriveFacade::ClearAttackState(/*clearTarget=*/false, /*clearPath=*/true);
    }
    if (change.clearCmd) ActionFacade::Super_StopCmd(/*allCmd=*/true);
    if (isOn_) {
        SendStateChangeNotify(true);
        if (player_) player_->ClearFollowPath();
    } else {
        StopAutoBattleActions({});
    }
    change.callback();
}

void AutoBattleMgr::StopAutoBattleActions(engine::Action callback) {
    if (!player_) return;
    player_->ClearFollowPath();
    FetchItemManager::Instance().SetFetchMode(false);
    SendStateChangeNotify(false);
    if (player_) player_->ClearAttackState(/*clearTarget=*/false, /*clearPath=*/true);
    ActionFacade::Player_CancelAttack(std::move(callback), /*need_move=*/true);
}

void AutoBattleMgr::SendStateChangeNotify(bool state) const {
    auto& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetBool(state).SetBool(lastNotify_);
    bus.SendEvent(EventNameDefine::EVENT_AUTO_BATTLE_STATE_CHANGE_NOTIFY);
}

void AutoBattleMgr::ChangeAutoBattleManualState(bool state) {
    if (state == isInManual_) {
        if (state) AutoBattleTool::Instance().ReturnManualResetTime();
        return;
    }
    isInManual_ = state;
    if (!state) AutoBattleTool::Instance().RemoveReturnManualTimer();
    const std::int32_t text = state ? StopAutoBattleStateLangId : RecoverAutoBattleStateLangId;
    ShowNotice(NotifyType::Function,
               {LanguageMnager::Get(text), LuaColorManager::ColorX(LuaColorEnum::White)});
}

void AutoBattleMgr::SetAutoUseSkill(int idx) { AutoBattleTool::Instance().SetAutoUseSkill(idx); }

void AutoBattleMgr::SelectNearestTarget() {
    const GhostBase* next = LuaFindTargetMediator::TabSelectGhost();
    if (next != nullptr && player_) player_->setTarget(&next->Owner());
}

void AutoBattleMgr::SyncAutoCheck() {
    if (!Step(Operation::InManual)) return;
    if (isOn_ && !isChanging_) Step(Operation::OnAutoBattle);
    CanHandleNemesis();
}

bool AutoBattleMgr::CanHandleAutoBattle() const {
    return isOn_ && AutoBattleTool::Instance().CanKillMonster();
}

bool AutoBattleMgr::CanHandleNemesis() {
    return isNemesisConfirmed_ && Step(Operation::NemesisHandle);
}

void AutoBattleMgr::OnAutoStateChange(const DataPacket::Pointer& packet) {
    if (!player_ || !packet) return;
    ChangeAutoState(packet->GetBool(0), /*clearCmd=*/true, /*notify=*/packet->GetBool(1),
                    /*force=*/true);
}

void AutoBattleMgr::OnLeaveScene(const DataPacket::Pointer& /*packet*/) {
    ChangeAutoState(false, /*clearCmd=*/false, /*notify=*/false, /*force=*/true);
}

}  // namespace game
