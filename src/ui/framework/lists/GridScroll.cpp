#include "ui/framework/lists/GridScroll.h"

#include "engine/lua/LuaStack.h"

namespace game {

RecyclingGrid::Layout GridScroll::ReadLayout() {
    return {.pitch = {cell_x_x + spacing_x, cell_y_y + spacing_y},
            .offset = {spacing_x_x, spacing_y_x},
            .layers = {ItemsOf(GetTransform())}};
}

void GridScroll::Fill(const engine::LuaTable& module, engine::SceneObject& item, int slot,
                      int index, int /*layer*/) {
    if (!onInitializeItem) {
        onInitializeItem = engine::Bind<OnInitializeItem>::From(module.Get(ActionFuncName));
    }
    onInitializeItem(&item, slot, index);
}

}  // namespace game
