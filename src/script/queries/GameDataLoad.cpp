#include "script/queries/GameDataLoad.h"

#include <utility>

#include "core/util/Debuger.h"
#include "engine/lua/LuaStack.h"
#include "script/lua/LuaComponent.h"

namespace game {

const DataPacket::Pointer& GameDataLoad::Packet() {
    static const auto& packet = *new DataPacket::Pointer(std::make_shared<DataPacket>());
    return packet;
}

const DataPacket::Pointer& GameDataLoad::Data() {
    if (std::exchange(isComplete_, false)) Packet()->Clear();
    return Packet();
}

const LuaTable& GameDataLoad::GameDataLoadTab() {
    // One that fails, as before the scripts are up, is tried again by the next query.
    if (!table_) table_ = LuaComponent::DoLuaContext(LuaComponent::BeforeDoString(), LUA_FILE_PATH);
    return table_;
}

void GameDataLoad::SetGameDataLoadTab(LuaTable table) {
    table_ = std::move(table);
    cacheFunc_.clear();
}

DataPacket::Pointer GameDataLoad::GetDataForLua(std::string_view funcName, const LuaTable& tab) {
    // The function reads its arguments, and then `Data` for its answer, which empties the packet.
    // The next query starts with an empty one, too, whatever becomes of this one.
    struct Query {
        Query() { isComplete_ = true; }
        ~Query() { isComplete_ = true; }
    } const query;
    const Function function = FindFunction(funcName, tab);
    if (!function) {
        Debuger::LogErrorFormat("调用的GameDataLoad函数不存在:{0}", funcName);
        return nullptr;
    }
    const auto answer = engine::Invoke<engine::Value>(*function, Packet());
    const auto* record = answer.If<engine::SharedRecord>();
    if (record != nullptr && record->type == &engine::Class::Of<DataPacket>()) {
        return std::static_pointer_cast<DataPacket>(record->data);
    }
    if (!answer.IsNull()) Debuger::LogError("参数不是数据包形式");
    return nullptr;
}

GameDataLoad::Function GameDataLoad::FindFunction(std::string_view funcName, const LuaTable& tab) {
    const auto known = cacheFunc_.find(funcName);
    if (known != cacheFunc_.end()) return known->second;
    if (Function function = engine::LuaFunction::In(GameDataLoadTab()->Get(funcName))) {
        return cacheFunc_.emplace(funcName, std::move(function)).first->second;
    }
    return tab ? engine::LuaFunction::In(tab->Get(funcName)) : nullptr;
}

}  // namespace game
