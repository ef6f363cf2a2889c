#include "ui/framework/lists/GridScrollUpgrade.h"

#include <utility>

#include "engine/lua/LuaStack.h"

namespace game {

RecyclingGrid::Layout GridScrollUpgrade::ReadLayout() {
    Layout layout;
    layout.pitch = {cellWidth, cellHeight};
    for (const auto& root : mUITransformList.list) {
        if (!root) continue;
        if (Layer items = ItemsOf(*root); !items.empty()) layout.layers.push_back(std::move(items));
        root->Owner().GetOrAdd<engine::RectTransform>().SetAnchoredPosition({cellLeft, cellTop});
    }
    return layout;
}

void GridScrollUpgrade::Fill(const engine::LuaTable& module, engine::SceneObject& item, int slot,
                             int index, int layer) {
    if (!onInitializeItem) {
        onInitializeItem = engine::Bind<OnInitializeItem>::From(module.Get(ActionFuncName));
    }
    onInitializeItem(&item, slot, index, layer);
}

}  // namespace game
