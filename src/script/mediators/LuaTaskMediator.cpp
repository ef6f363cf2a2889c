/*
 * Lists the quest ids found in the scripts' table and runs data queries by key. Parameters travel
 * through the packet that GameDataLoad::Data() gives: an overload writes them there, then calls
 * the form that takes only the key.
 */
#include "script/mediators/LuaTaskMediator.h"

#include <algorithm>

#include "script/queries/GameDataLoad.h"

namespace game {

std::vector<std::int32_t> LuaTaskMediator::GET_CURRENT_TASK_LIST() {
    std::vector<std::int32_t> ids;
    if (const callback::Table quests = GetAllTaskList()) {
        for (const auto& [key, quest] : quests->Entries()) {
            const auto* id = key.If<engine::ScriptNumber>();
            // Skips entries without a whole number as key or a table as value. With tables under
            // 12, "n" and 3, the result after sorting is 3, 12.
            if (id == nullptr || !id->isWhole || !quest.Is<callback::Table>()) continue;
            ids.push_back(static_cast<std::int32_t>(id->whole));
        }
    }
    // Lua promises no order of iteration, so the sort is what makes the result repeatable.
    std::ranges::sort(ids);
    return ids;
}

DataPacket::Pointer LuaTaskMediator::GetLuaData(const std::string& key) {
    return GameDataLoad::Instance().GetDataForLua(key);
}
DataPacket::Pointer LuaTaskMediator::GetLuaData(const std::string& key, std::int32_t param) {
    // Has to come before the query, which is given nothing but the key.
    GameDataLoad::Data()->SetInt(param);
    return GetLuaData(key);
}
DataPacket::Pointer LuaTaskMediator::GetLuaData(const std::string& key, std::int32_t paramOne,
                                                std::int32_t paramTwo) {
    GameDataLoad::Data()->SetInt(paramOne).SetInt(paramTwo);
    return GetLuaData(key);
}
DataPacket::Pointer LuaTaskMediator::GetLuaData(const std::string& key, std::int32_t paramOne,
                                                bool paramTwo) {
    GameDataLoad::Data()->SetInt(paramOne).SetBool(paramTwo);
    return GetLuaData(key);
}

DataPacket::Pointer LuaTaskMediator::GetTaskQuestData(std::int32_t questid) {
    return GetLuaData("GetTaskQuestData", questid);
}
DataPacket::Pointer LuaTaskMediator::GetTaskAcceptAndSubmitType(std::int32_t questid) {
    return GetLuaData("GetTaskAcceptAndSubmitType", questid);
}

}  // namespace game
