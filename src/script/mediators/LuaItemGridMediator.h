#pragma once

#include <cstdint>
#include <vector>

#include "core/frame/Singleton.h"
#include "script/lua/DefineLuaDelegate.h"

namespace game {

/// The grids of item cells, which the scripts build in their table "ItemGridManager".
class LuaItemGridMediator : public Singleton<LuaItemGridMediator> {
public:
    /// What describes the grid; null without scripts.
    callback::Table ShowGrid(engine::Transform* tran_root, bool new_grid) {
        return showGrid_(tran_root, new_grid);
    }
    callback::Table GetGridInfo(engine::Transform* grid) { return getGridInfo_(grid); }

    /// Shows these items; nothing without a description of the grid.
    void InitGrid(const callback::Table& grid_info, const std::vector<std::int64_t>& ids,
                  std::int16_t empty_cnt, std::int16_t all_cnt);

private:
    friend class Singleton<LuaItemGridMediator>;
    LuaItemGridMediator() = default;

    static constexpr const char* kTable = "ItemGridManager";
    ScriptCall<callback::FuncTableWithTransformBool> showGrid_{kTable, "ShowGrid"};
    ScriptCall<callback::FuncTableWithTransform> getGridInfo_{kTable, "GetGridInfo"};
    ScriptCall<callback::FuncWithTableListShort2> init_{kTable, "Init"};
};

}  // namespace game
