#include "combat/quests/QuestImp.h"

#include "combat/quests/HandleQuestMgr.h"
#include "core/events/EventNameDefine.h"

namespace game {

void QuestImp::Init() { HandleQuestMgr::Instance().AddQuestImp(shared_from_this()); }

void QuestImp::Dispose() {
    HandleQuestMgr::Instance().RmvQuestImp(sid);
    auto& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetBool(false);
    bus.SendEvent(EventNameDefine::EVENT_CHANGE_NEED_CHECK_QUEST);
}

}  // namespace game
