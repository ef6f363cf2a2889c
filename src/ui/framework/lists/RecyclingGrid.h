#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"

namespace game {

/// The base of `GridScroll` and `GridScrollUpgrade`: a list of any length, shown with a fixed pool
/// of item objects. It sits on the content of a scroll view. An item that has drifted more than
/// half the pool's span from the view's centre moves to the other end, is named by its new data
/// index, and is filled by a script. The pool must cover the view and one more row or column.
class RecyclingGrid : public engine::Component {
public:
    enum class ArrangeType {
        Horizontal = 0,  // rows that run downwards, for a vertical view
        Vertical = 1     // columns that run to the right
    };

    /// Deactivates items outside the view. Each reset sets it to whether the last item has data.
    bool cullContent = true;
    /// The data indices; equal values mean no limit. Scrolling never reaches `maxIndex` itself, but
    /// a reset fills that index too when the pool is large enough.
    int minIndex = 0, maxIndex = 0;
    ArrangeType arrangeType = ArrangeType::Horizontal;
    int ConstraintCount = 0;  // cells per row or column; at least 1
    /// The object whose Lua module has the fill function, and the name of that function.
    engine::Handle<engine::SceneObject> ClassFuncName;
    std::string ActionFuncName;

    /// Takes effect with the next `InitList`.
    void SetGridNum(int num) { maxIndex = num; }
    /// Collects the items, lays them out and fills them. The content stays where it is: in a view
    /// that stands scrolled, the items go to the cells that it shows.
    void InitList();
    /// Makes the content as long as all the data, so that the view knows how much there is. By
    /// itself it only grows as far as it has been scrolled.
    void FitContent();
    /// Moves the content to where it was at the last `InitList`.
    void ResetPosition();

    void InitValue();
    void ResetChildPosition();
    void WrapContent();
    /// Makes the content end with the cell at that position.
    void UpdateRectsize(engine::Vector2 pos);
    /// Returns the data index of the cell at that position.
    int getRealIndex(engine::Vector2 pos) const;
    void InitLuaTable();
    static int sortByName(const engine::Transform& a, const engine::Transform& b);

protected:
    using Layer = std::vector<engine::Handle<engine::Transform>>;
    struct Layout {
        engine::Vector2 pitch{100};
        engine::Vector2 offset{0};  // of all cells
        std::vector<Layer> layers;  // items at the same slot share a cell
    };

    /// Returns the root's children, anchored to its upper left corner.
    static Layer ItemsOf(const engine::Transform& root);
    virtual Layout ReadLayout() = 0;
    /// Calls the fill callback, which is taken from the module if it is not set.
    virtual void Fill(const engine::LuaTable& module, engine::SceneObject& item, int slot,
                      int index, int layer) = 0;

private:
    /// Visits slot after slot, and in each the layers. A fill callback may change or destroy
    /// anything meanwhile.
    template <class F>
    void ForEachItem(const F& visit);
    void OnScrolled(engine::Vector2) { WrapContent(); }
    /// Along the axis that scrolls.
    struct Stretch {
        float centre, length;
    };
    Stretch ViewInContent() const;
    /// Returns the centre of the cell with that data index.
    engine::Vector2 CellAt(int index) const;
    bool HasRange() const { return minIndex != maxIndex; }
    bool HasData(int index) const {
        return !HasRange() || (index >= minIndex && index <= maxIndex);
    }
    /// Returns the position after all the whole spans that bring an item nearer to `centre` without
    /// leaving the data.
    engine::Vector2 Wrapped(engine::Vector2 position, float centre) const;
    engine::Vector2 SizeUpTo(engine::Vector2 position) const;
    void UpdateItem(engine::Transform& item, int slot, int index, int layer);

    Layout layout_;
    std::shared_ptr<engine::LuaTable> module_;
    engine::Handle<engine::RectTransform> content_;
    engine::Handle<engine::RectTransform> view_;
    engine::Vector2 startPosition_{0};
    float span_ = 0;  // of the whole pool
    int axis_ = 1;    // along which the view scrolls: 0 is x, 1 is y
};

}  // namespace game
