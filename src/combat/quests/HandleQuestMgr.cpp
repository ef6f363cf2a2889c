/*
 * Turns a request to do a quest into a queued command, and keeps the quest implementations that
 * run while a quest check is on. Which quest is being done and which monster it wants killed live
 * in the scripts and are asked for anew at each use; only flags and the list of implementations
 * are held here. Three events set the flags, and turning the check off disposes the whole list. A
 * disposed implementation sends that same switch-off event, so the flag is cleared and the list
 * emptied before the first one is told.
 */
#include "combat/quests/HandleQuestMgr.h"

#include <algorithm>
#include <utility>

#include "combat/auto/FetchItemManager.h"
#include "combat/commands/ActionFacade.h"
#include "combat/commands/HandleBehaviours.h"
#include "combat/quests/CollectQuestImp.h"
#include "combat/quests/QuestData.h"
#include "control/player/PlayerDeriveFacade.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "data/player/PlayerInfoMgr.h"
#include "net/messages/Records.h"
#include "script/mediators/LuaTaskMediator.h"
#include "script/queries/Query.h"

namespace game {

namespace {

int DoingQuest() { return LuaTaskMediator::GetQuestIdByLine(LuaTaskMediator::GetDoingQuestLine()); }

// An event sent without a packet counts as false.
bool FlagOf(const DataPacket::Pointer& packet) { return packet && packet->GetBool(0); }

}  // namespace

void HandleQuestMgr::InitManager() {
    events_.AddEvent(EventNameDefine::EVENT_CHANGE_CAN_PUSH_NPCWINDOW_STATE,
                     EventConnLuaHandler::To<&HandleQuestMgr::OnChangeCanOpeNpcwindowState>(this));
    events_.AddEvent(EventNameDefine::EVENT_CAN_HANDLE_QUEST,
                     EventConnLuaHandler::To<&HandleQuestMgr::OnChangeCanHandleQuestState>(this));
    events_.AddEvent(EventNameDefine::EVENT_CHANGE_NEED_CHECK_QUEST,
                     EventConnLuaHandler::To<&HandleQuestMgr::SetNeedCheckQuestFlag>(this));
}

void HandleQuestMgr::Dispose() {
    events_.HandleEvent(false);
    SetKillMonsterSid(std::nullopt);
    SetNeedCheckQuest(false);
    canOpenNpcWindow_ = true;
    mHasCompleteQuest = true;
    CanHandleQuest = false;
}

void HandleQuestMgr::HandleQuest(int sid, bool force) {
    if (!CanHandleQuest && !force) return;
    FetchItemManager& fetch = FetchItemManager::Instance();
    // Drops come first only for an unforced call. The closure calls back with `force` set, so
    // drops that still lie there cannot send it round again.
    if (!force && fetch.RemainFetchCount() > 0) {
        const auto goOn = [this, sid] {
            if (CanHandleQuest) HandleQuest(sid, /*force=*/true);  // the scripts may have ended it
        };
        return fetch.FetAllRemainItems(engine::Action::Closure(goOn));
    }
    PlayerDeriveFacade::BeginOrder();
    SetKillMonsterSid(std::nullopt);
    SetNeedCheckQuest(false);
    auto& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetBool(true);
    bus.SendEvent(EventNameDefine::EVENT_CHANGE_CAN_PUSH_NPCWINDOW_STATE);
    LuaTaskMediator::SetHasNeedDoTask(false);
    CanHandleQuest = true;
    ActionFacade::Super_StopCmd(/*allCmd=*/true);
    // A command that ended may have queued its successor.
    if (!HandleBehaviours::Instance().HasCmd(ActionKey::HandleQuest)) {
        ActionFacade::HandleQuest(sid, force);
    }
}

void HandleQuestMgr::ContinueCurrentQuest() { HandleQuest(DoingQuest(), /*force=*/true); }

void HandleQuestMgr::SetDoingQuestState(int sid) {
    LuaTaskMediator::SetDoingQuestLine(LuaTaskMediator::GetTaskLine(sid));
}

bool HandleQuestMgr::HoldsBack() const {
    return needsCheck_ && QuestData::StateOf(DoingQuest()) == QuestState::state_NotFinished;
}

bool HandleQuestMgr::CheckCurQuest() {
    if (!HoldsBack()) return true;
    DoQuestImp(DoingQuest());
    return false;
}

// Only the first function counts. For an available quest of level 50 a player of level 49 gets
// false and one of level 50 true; in the other states the level does not matter.
bool HandleQuestMgr::CheckCanPushNPCPanel(const std::vector<npcFunction>& functions) const {
    constexpr int kQuestEntry = 0;
    if (!canOpenNpcWindow_) return false;
    if (functions.empty() || functions.front().functionid != kQuestEntry) return true;
    const int sid = functions.front().data;
    return QuestData::StateOf(sid) != QuestState::state_Available ||
           PlayerInfoMgr::Instance().getLvl() >= QuestData::Of(sid).level;
}

std::optional<int> HandleQuestMgr::KillMonsterStaticID() const {
    const int sid = QueryInt("CheckAutoSelectTargetMonsterSid");
    return sid > 0 ? std::optional(sid) : std::nullopt;
}

// No monster is stored as -1, which `KillMonsterStaticID` reads back as none, as it does 0.
void HandleQuestMgr::SetKillMonsterSid(std::optional<int> sid) {
    Query("SetAutoSelectTargetMonsterSid", sid.value_or(-1));
}

void HandleQuestMgr::SetNeedCheckQuest(bool value) {
    needsCheck_ = value;
    if (value) return;
    // The exchange leaves `imps_` empty, so the `RmvQuestImp` call inside `QuestImp::Dispose`
    // erases nothing from the list being walked.
    for (const std::shared_ptr<QuestImp>& imp : std::exchange(imps_, {})) imp->Dispose();
}

void HandleQuestMgr::SendNoNeedCheckQuest() {
    auto& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetBool(false);
    bus.SendEvent(EventNameDefine::EVENT_CHANGE_NEED_CHECK_QUEST);
}

void HandleQuestMgr::AddQuestImp(std::shared_ptr<QuestImp> imp) {
    if (!imp) return;
    if (GetQuestImp(imp->sid)) Debuger::LogErrorFormat("重复构造:{}", imp->sid);
    imps_.push_back(std::move(imp));
}

std::shared_ptr<QuestImp> HandleQuestMgr::GetQuestImp(int sid) const {
    const auto found = std::ranges::find(imps_, sid, &QuestImp::sid);
    return found != imps_.end() ? *found : nullptr;
}

// Erases the first match, so of two entries for one quest the later stays.
void HandleQuestMgr::RmvQuestImp(int sid) {
    const auto found = std::ranges::find(imps_, sid, &QuestImp::sid);
    if (found != imps_.end()) imps_.erase(found);
}

void HandleQuestMgr::DoQuestImp(int sid) {
    // `QuestImp::Init` needs an owning shared_ptr for `shared_from_this`; the temporary provides
    // it, and also keeps the object alive if `Init` disposes it.
    if (!GetQuestImp(sid)) std::make_shared<CollectQuestImp>(sid)->Init();
}

void HandleQuestMgr::OnChangeCanOpeNpcwindowState(const DataPacket::Pointer& packet) {
    canOpenNpcWindow_ = FlagOf(packet);
}

void HandleQuestMgr::OnChangeCanHandleQuestState(const DataPacket::Pointer& packet) {
    CanHandleQuest = FlagOf(packet);
}

void HandleQuestMgr::SetNeedCheckQuestFlag(const DataPacket::Pointer& packet) {
    // A repeated value is dropped, which ends the echo from `QuestImp::Dispose` while
    // `SetNeedCheckQuest(false)` is at work.
    if (FlagOf(packet) != needsCheck_) SetNeedCheckQuest(FlagOf(packet));
}

}  // namespace game
