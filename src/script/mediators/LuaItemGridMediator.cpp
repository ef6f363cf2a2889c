/*
 * Copies item ids into a new script table and passes it to the scripts with the two counts.
 */
#include "script/mediators/LuaItemGridMediator.h"

#include "script/lua/LuaComponent.h"

namespace game {

void LuaItemGridMediator::InitGrid(const callback::Table& grid_info,
                                   const std::vector<std::int64_t>& ids, std::int16_t empty_cnt,
                                   std::int16_t all_cnt) {
    if (!grid_info || !init_.IsThere()) return;
    const callback::Table list = LuaComponent::luaEnv().NewTable();
    // Lua lists start at 1, so ids[0] goes to key 1.
    for (std::size_t i = 0; i < ids.size(); ++i)
        list->Set(static_cast<std::int64_t>(i + 1), ids[i]);
    init_(list, empty_cnt, all_cnt);
}

}  // namespace game
