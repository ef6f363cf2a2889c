/*
 * Brings the managers of the local player up and down in a fixed order. On start the command queue
 * comes first, then the auto battle and the quests, then the scripts' own manager and the hotfix.
 * On stop the auto battle is cleared before the command queue goes.
 */
#include "combat/commands/ActionControlMgr.h"

#include "combat/auto/AutoBattleMgr.h"
#include "combat/commands/HandleBehaviours.h"
#include "combat/quests/HandleQuestMgr.h"
#include "core/events/EventNameDefine.h"
#include "script/hotfix/HotfixBase.h"
#include "script/lua/DefineLuaDelegate.h"

namespace game {

namespace {

constexpr const char* kOwner = "ActionControlMgr";
constexpr int kManagersEvent = EventNameDefine::EVENT_PLAYER_CONTROL_MANAGERS_HANDLER;

/// Scripts can tell from its registration that the managers run.
void OnManagersHandler(const DataPacket::Pointer& /*packet*/) {}

}  // namespace

void ActionControlMgr::InitManager(PlayerMoveControl* pmc) {
    EventConnLua::Instance().RegistEvent(kManagersEvent, kOwner,
                                         EventConnLuaHandler::To<&OnManagersHandler>());
    HandleBehaviours::Instance().Init();
    AutoBattleMgr::Instance().InitManager(pmc);
    HandleQuestMgr::Instance().InitManager();
    HandleLuaManager(true);
    HotfixBase::Instance().LoginGame();
}

void ActionControlMgr::Dispose() {
    // Event, owner and handler repeat those of `InitManager`, so that exactly that registration is
    // meant.
    EventConnLua::Instance().RemoveEvent(kManagersEvent, kOwner,
                                         EventConnLuaHandler::To<&OnManagersHandler>());
    AutoBattleMgr::Instance().clearWork();
    HandleBehaviours::Instance().Dispose();
    HandleQuestMgr::Instance().Dispose();
    HandleLuaManager(false);
    HotfixBase::Instance().LogoutGame();
}

void ActionControlMgr::HandleLuaManager(bool state) {
    // Both calls are static and therefore set up once, on the first pass through here, whichever
    // of the two is then made.
    static ScriptCall<callback::FuncWithNone> init{"GameManager", "Init"};
    static ScriptCall<callback::FuncWithNone> dispose{"GameManager", "Dispose"};
    (state ? init : dispose)();
}

}  // namespace game
