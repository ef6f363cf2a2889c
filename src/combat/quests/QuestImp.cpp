/*
 * Enters a quest implementation in `HandleQuestMgr`, and on disposal removes it before ending the
 * check.
 */
#include "combat/quests/QuestImp.h"

#include "combat/quests/HandleQuestMgr.h"

namespace game {

void QuestImp::Init() { HandleQuestMgr::Instance().AddQuestImp(shared_from_this()); }

void QuestImp::Dispose() {
    HandleQuestMgr::Instance().RmvQuestImp(sid);
    HandleQuestMgr::SendNoNeedCheckQuest();
}

}  // namespace game
