/*
 * Names the script calls and record fields through which C++ code reaches the quests. Each
 * ScriptCall ties a C++ name to a function of the table TaskMediator, and its callback type fixes
 * the arguments and the result. The methods at the end do more: one collects and sorts the quest
 * ids, the others run data queries whose parameters pass through a shared packet. The class itself
 * stores no quests.
 */
#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "core/events/DataPacket.h"
#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// The quests, which the scripts keep in their table "TaskMediator".
class LuaTaskMediator {
    // Has to be declared before the calls, since their static initializers use it and see only
    // earlier names.
    static constexpr const char* kTable = "TaskMediator";

public:
    // Fields of a quest's record.
    static constexpr const char* LINE = "line";
    static constexpr const char* STATE = "state";
    static constexpr const char* DATA_1 = "data_1";
    static constexpr const char* DATA_2 = "data_2";
    static constexpr const char* DATA_3 = "data_3";
    static constexpr const char* STAR_NUM = "star_num";

    // clang-format off
    /// The player's quests by their ids; null when there are no scripts.
    static inline ScriptCall<callback::FuncTableWithNone>   GetAllTaskList{kTable, "GetAllTaskListData"};
    static inline ScriptCall<callback::FuncIntWithInt>      GetTaskState{kTable, "GetTaskState"};
    static inline ScriptCall<callback::FuncIntWithInt>      GetTaskLine{kTable, "GetTaskLine"};
    // Ends in the script function GetQuestType, not in one of its own name; GetTaskType below is a
    // separate call that yields a number.
    static inline ScriptCall<callback::FuncStringWithInt>   GetTaskTypeString{kTable, "GetQuestType", ""};
    static inline ScriptCall<callback::FuncIntWithInt>      GetTaskType{kTable, "GetTaskType"};
    static inline ScriptCall<callback::FuncIntWithInt>      GetMaxRang{kTable, "GetMaxRang"};
    static inline ScriptCall<callback::FuncIntWithInt>      GetCurRingNum{kTable, "GetCurRingNum"};
    static inline ScriptCall<callback::FuncIntWithInt>      GetEventAbbr{kTable, "GetEventAbbr"};
    static inline ScriptCall<callback::FuncIntWithInt>      GetQuestIdByLine{kTable, "GetQuestIdByLine"};
    static inline ScriptCall<callback::FuncStringWithInt>   GetSJTaskName{kTable, "GetSJTaskName", ""};
    static inline ScriptCall<callback::FuncWithInt>         OpenNpcPanel{kTable, "OpenNpcPanel"};
    // Constructed with -1, as is CheckCanFlyType; the other calls that return an int name no such
    // value.
    static inline ScriptCall<callback::FuncIntWithInt>      OnGetNpcTaskState{kTable, "OnGetNpcTaskState", -1};
    static inline ScriptCall<callback::FuncIntWithNone>     GetDoingQuestLine{kTable, "GetDoingQuestLine"};
    static inline ScriptCall<callback::FuncWithInt>         SetDoingQuestLine{kTable, "SetDoingQuestLine"};
    static inline ScriptCall<callback::FuncBoolWithInt>     GetBranchLine{kTable, "GetBranchLine"};
    static inline ScriptCall<callback::FuncWithBool>        SetHasNeedDoTask{kTable, "SetHasNeedDoTask"};
    static inline ScriptCall<callback::FuncBoolWithIntBool> IsOnActionTask{kTable, "IsOnActionTask"};
    static inline ScriptCall<callback::FuncWithLong4>       SceneInstanceEnter{kTable, "SceneInstanceEnter"};
    static inline ScriptCall<callback::FuncBoolWithInt>     CheckTransferComp{kTable, "CheckTransferComp"};
    static inline ScriptCall<callback::FuncIntWithInt>      CheckCanFlyType{kTable, "CheckCanFlyType", -1};
    // clang-format on

    /// The ids of the player's quests, ascending.
    static std::vector<std::int32_t> GET_CURRENT_TASK_LIST();

    /// A data query; its answer belongs to the caller until the next one.
    static DataPacket::Pointer GetLuaData(const std::string& key);
    static DataPacket::Pointer GetLuaData(const std::string& key, std::int32_t param);
    // paramOne is written to the packet before paramTwo, so swapping the arguments changes the
    // query.
    static DataPacket::Pointer GetLuaData(const std::string& key, std::int32_t paramOne,
                                          std::int32_t paramTwo);
    // The type of the last argument picks the overload: (key, 5, true) comes here, while (key, 5,
    // 1) goes to the one with two ints.
    static DataPacket::Pointer GetLuaData(const std::string& key, std::int32_t paramOne,
                                          bool paramTwo);
    // Built on GetLuaData, so any later query, even through another method here, ends the caller's
    // hold on this answer.
    static DataPacket::Pointer GetTaskQuestData(std::int32_t questid);
    static DataPacket::Pointer GetTaskAcceptAndSubmitType(std::int32_t questid);
};

}  // namespace game
