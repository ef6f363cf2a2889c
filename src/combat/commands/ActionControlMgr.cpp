#include "combat/commands/ActionControlMgr.h"

#include "combat/auto/AutoBattleMgr.h"
#include "combat/commands/HandleBehaviours.h"
#include "combat/quests/HandleQuestMgr.h"
#include "script/hotfix/HotfixBase.h"
#include "script/lua/DefineLuaDelegate.h"

namespace game {

void ActionControlMgr::InitManager(PlayerMoveControl* pmc) {
    HandleBehaviours::Instance().Init();
    AutoBattleMgr::Instance().InitManager(pmc);
    HandleQuestMgr::Instance().InitManager();
    HandleLuaManager(true);
    HotfixBase::Instance().LoginGame();
}

void ActionControlMgr::Dispose() {
    AutoBattleMgr::Instance().clearWork();
    HandleBehaviours::Instance().Dispose();
    HandleQuestMgr::Instance().Dispose();
    HandleLuaManager(false);
    HotfixBase::Instance().LogoutGame();
}

void ActionControlMgr::HandleLuaManager(bool state) {
    static ScriptCall<callback::FuncWithNone> init{"GameManager", "Init"};
    static ScriptCall<callback::FuncWithNone> dispose{"GameManager", "Dispose"};
    (state ? init : dispose)();
}

}  // namespace game
