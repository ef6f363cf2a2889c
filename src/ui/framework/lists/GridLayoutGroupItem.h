#pragma once

#include <map>

#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/layout/GridGroup.h"

namespace game {

/// An item of a long grid: what stands below it is switched off while it lies out of view.
class GridLayoutGroupItem final : public engine::Component {
public:
    /// `Height` is that of the view, or its width in a grid that goes sideways.
    void Init(engine::GridGroup& group, float Height);
    /// Shows the children that are there, and keeps in mind which of them are active.
    void ResetInfo();

    // Along the scrolling direction, in the grid's own units.
    float ViewHeight() const { return viewHeight_; }
    void SetViewHeight(float height) { viewHeight_ = height; }
    /// How far from the middle of the view it is still shown.
    float MaxHeight() const { return maxHeight_; }
    void SetMaxHeight(float height) { maxHeight_ = height; }
    bool Show() const { return isShown_; }
    void SetShow(bool show);

    void OnFrame() override;

private:
    engine::Handle<engine::GridGroup> parent_;
    engine::Handle<engine::RectTransform> parentRect_;
    engine::Handle<engine::RectTransform> rect_;
    float viewHeight_ = 0;
    float maxHeight_ = 0;
    std::map<int, bool> wasActive_;  // by the instance id of the child's object
    bool isShown_ = true;
};

}  // namespace game
