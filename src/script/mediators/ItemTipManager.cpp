/*
 * Turns a tooltip request with positional options into one with a table of named options, and
 * hands it to the script function Show.
 */
#include "script/mediators/ItemTipManager.h"

#include <algorithm>
#include <array>

#include "script/lua/DefineLuaDelegate.h"
#include "script/lua/LuaComponent.h"

namespace game {

void ItemTipManager::Show(const engine::Value& id, const engine::Args& param) {
    constexpr std::array kOptions{"compareiid", "isShowTag", "compareiid2", "typeFunc"};
    engine::Value options;
    if (param && !param->empty()) {
        const LuaTable table = LuaComponent::luaEnv().NewTable();
        // The shorter length bounds the loop, so a fifth argument is dropped; {7, null, 9} sets
        // only compareiid and compareiid2.
        for (std::size_t i = 0; i < std::min(param->size(), kOptions.size()); ++i) {
            if (!(*param)[i].IsNull()) table->Set(kOptions[i], (*param)[i]);
        }
        options = table;
    }
    const engine::Value show = DefineLuaDelegate::FindField("ItemTipManager", "Show");
    const auto* function = show.If<std::shared_ptr<engine::LuaFunction>>();
    if (function != nullptr) (*function)->Call(engine::ValueList{id, options});
}

}  // namespace game
