/*
 * Asks the scripts for a quest's row and its state, and turns the numbers into typed values.
 */
#include "combat/quests/QuestData.h"

#include "script/mediators/LuaTaskMediator.h"
#include "script/queries/Query.h"

namespace game {

QuestData QuestData::Of(int sid) {
    const DataPacket::Pointer row = Query("GetTaskQuestData", sid);
    // Without a row the level stays 0, so a test against the player's level does not hold the
    // quest back.
    if (!row) return {};
    return {.submitNpc = row->GetInt(4),
            .type = static_cast<QuestType>(row->GetInt(9)),
            .target = row->GetInt(10),
            .level = row->GetInt(11),
            .monsterBatch = row->GetInt(17),
            .flyMode = row->GetInt(19)};
}

QuestState QuestData::StateOf(int sid) {
    return static_cast<QuestState>(LuaTaskMediator::GetTaskState(sid));
}

}  // namespace game
