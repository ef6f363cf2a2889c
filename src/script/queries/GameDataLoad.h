#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>

#include "core/events/DataPacket.h"
#include "core/frame/Singleton.h"
#include "engine/lua/Lua.h"

namespace game {

/// Queries the game's tables, which the scripts keep. The caller writes its arguments into one
/// shared packet, names a function of the data module and reads the answer by position:
///
///     GameDataLoad::Data()->SetInt(mapId);
///     if (const auto answer = GameDataLoad::Instance().GetDataForLua("onGetMapData"))
///         name = answer->GetString(6);
///
/// The answer lies in the same packet. Copy what is needed before the next query, and start none
/// between filling `Data` and asking.
class GameDataLoad : public Singleton<GameDataLoad> {
public:
    static constexpr const char* LUA_FILE_PATH = "LuaLogic/Manager/other_data/GameDataLoad.lua";

    /// The shared packet. The first read after a query empties it.
    static const DataPacket::Pointer& Data();

    /// Null when there is no answer. A function that the data module does not have is looked for in
    /// `tab`; one that nobody has costs an error entry per call, and so does an answer that is no
    /// packet.
    DataPacket::Pointer GetDataForLua(std::string_view funcName,
                                      const std::shared_ptr<engine::LuaTable>& tab = nullptr);

    /// The functions of the data module, loaded when somebody needs them.
    const std::shared_ptr<engine::LuaTable>& GameDataLoadTab();
    void SetGameDataLoadTab(std::shared_ptr<engine::LuaTable> table);

private:
    friend class Singleton<GameDataLoad>;
    GameDataLoad() = default;

    using Function = std::shared_ptr<engine::LuaFunction>;

    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };

    static const DataPacket::Pointer& Packet();
    Function FindFunction(std::string_view funcName, const std::shared_ptr<engine::LuaTable>& tab);

    std::unordered_map<std::string, Function, Hash, std::equal_to<>> cacheFunc_;
    std::shared_ptr<engine::LuaTable> table_;

    static inline bool isComplete_ = true;  // no query runs, and none is being prepared
};

}  // namespace game
