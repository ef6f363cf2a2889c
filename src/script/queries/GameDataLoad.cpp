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

DataPacket::Pointer GameDataLoad::GetDataForLua(std::string_view funcName, const LuaTable& tab) {
    // The function reads its arguments, and then `Data` for its answer, which empties the packet.
    // The next query starts with an empty one, too, whatever becomes of this one.
    struct Query {
        Query() { isComplete_ = true; }
        ~Query() { isComplete_ = true; }
    } const query;
    const GetLuaDataFunc* function = FindFunction(funcName);
    return function != nullptr ? (*function)(Packet())
                               : CallPlain(funcName, tab ? *tab : *GameDataLoadTab());
}

const GameDataLoad::GetLuaDataFunc* GameDataLoad::FindFunction(std::string_view funcName) {
    const auto known = cacheFunc_.find(funcName);
    if (known != cacheFunc_.end()) return &known->second;
    const engine::Value value = GameDataLoadTab()->Get(funcName);
    const auto* function = value.If<std::shared_ptr<engine::LuaFunction>>();
    if (function == nullptr) return nullptr;
    return &cacheFunc_.emplace(funcName, engine::Bind<GetLuaDataFunc>::FromFunction(*function))
                .first->second;
}

DataPacket::Pointer GameDataLoad::CallPlain(std::string_view funcName,
                                            const engine::LuaTable& table) const {
    const engine::Value value = table.Get(funcName);
    const auto* function = value.If<std::shared_ptr<engine::LuaFunction>>();
    if (function == nullptr) {
        Debuger::LogErrorFormat("调用的GameDataLoad函数不存在:{0}", funcName);
        return nullptr;
    }
    const engine::Value arguments = engine::Bind<DataPacket::Pointer>::To(Packet());
    const engine::ValueList results = (*function)->Call({&arguments, 1});
    if (results.empty()) return nullptr;
    const auto* record = results.front().If<engine::SharedRecord>();
    if (record != nullptr && record->type == &engine::Class::Of<DataPacket>()) {
        return engine::Bind<DataPacket::Pointer>::From(results.front());
    }
    Debuger::LogError("参数不是数据包形式");
    return nullptr;
}

}  // namespace game
