#pragma once

#include <cstdint>

namespace game {

/// As `LuaTaskMediator::GetTaskState` gives it.
enum class QuestState : std::int32_t {
    state_Submited = 0,
    state_Available = 1,
    state_Finished = 2,
    state_NotFinished = 3
};

enum class QuestType : std::int32_t { type_Collect = 19 };

/// What the client needs of a quest's row in the scripts' table. All 0 for an unknown quest.
struct QuestData {
    static QuestData Of(int sid);
    static QuestState StateOf(int sid);

    int submitNpc = 0;
    QuestType type{};
    int target = 0;  // a map, an NPC or a monster, by the type
    int level = 0;
    int monsterBatch = 0;
    int flyMode = 0;  // 1: the player may fly to the target of the unfinished quest
};

}  // namespace game
