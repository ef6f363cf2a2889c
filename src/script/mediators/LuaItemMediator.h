#pragma once

#include <cstdint>

#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// The player's bags, which the scripts keep.
class LuaItemMediator {
    static constexpr const char* kTable = "ItemMediator";

public:
    // clang-format off
    static inline ScriptCall<callback::FuncIntWithLong>  GetBagTypeByIid{kTable, "GetBagTypeByIid"};
    static inline ScriptCall<callback::FuncBoolWithNone> CheckBagIsFull{kTable, "CheckPlayerBagIsFull"};
    static inline ScriptCall<callback::FuncBoolWithInt>  CheckBagCanAddItem{kTable, "CheckBagCanAddItem"};
    static inline ScriptCall<callback::FuncWithNone>     AutoEatEquipHandle{kTable, "AutoEatEquip"};
    // clang-format on

    /// How many items of that kind there are.
    static std::int32_t CheckItemFetchSetting(std::int32_t sid, std::int32_t type) {
        return getItemCount_(sid, type);
    }
    /// Whether the player wants it picked up.
    static bool CheckItemFetchSetting(std::int32_t sid) { return checkItemFetch_(sid); }

private:
    static inline ScriptCall<callback::FuncIntWithInt2> getItemCount_{kTable,
                                                                      "GetItemCountBySidAndType"};
    static inline ScriptCall<callback::FuncBoolWithInt> checkItemFetch_{kTable,
                                                                        "CheckItemFetchSetting"};
};

}  // namespace game
