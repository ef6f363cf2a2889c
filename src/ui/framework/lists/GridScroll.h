#pragma once

#include "engine/base/Delegate.h"
#include "ui/framework/lists/RecyclingGrid.h"

namespace game {

/// A recycling grid whose items are the children of its own object.
class GridScroll final : public RecyclingGrid {
public:
    /// `wrapIndex` is the item's slot in the pool, `realIndex` its data index; both count from 0.
    using OnInitializeItem =
        engine::Delegate<void(engine::SceneObject* item, int wrapIndex, int realIndex)>;

    OnInitializeItem onInitializeItem;
    float cell_x_x = 100, cell_y_y = 100;    // the size of a cell
    float spacing_x = 0, spacing_y = 0;      // between cells
    float spacing_x_x = 0, spacing_y_x = 0;  // added to every position

private:
    Layout ReadLayout() override;
    void Fill(const engine::LuaTable& module, engine::SceneObject& item, int slot, int index,
              int layer) override;
};

}  // namespace game
