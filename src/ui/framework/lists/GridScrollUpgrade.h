#pragma once

#include "engine/base/Delegate.h"
#include "ui/framework/lists/RecyclingGrid.h"
#include "ui/framework/text/UIComponents.h"

namespace game {

/// A recycling grid with several layers of items, each below a root of its own: with all images in
/// one layer and all texts in the next, a list takes two draw calls.
class GridScrollUpgrade final : public RecyclingGrid {
public:
    /// As that of `GridScroll`; `listIndex` is the layer, not counting roots without children.
    using OnInitializeItem = engine::Delegate<void(engine::SceneObject* item, int wrapIndex,
                                                   int realIndex, int listIndex)>;

    OnInitializeItem onInitializeItem;
    float cellWidth = 100, cellHeight = 100;
    float cellTop = 0, cellLeft = 0;  // the anchored position of every root
    UITransformList mUITransformList;

private:
    Layout ReadLayout() override;
    void Fill(const engine::LuaTable& module, engine::SceneObject& item, int slot, int index,
              int layer) override;
};

}  // namespace game
