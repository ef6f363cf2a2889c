#pragma once

#include "engine/base/Delegate.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/ScrollView.h"

namespace game {

/// Tells which items of a uniform list are wholly visible, whenever scrolling changes that.
class MaskShowListen final : public engine::Component {
public:
    /// The first and the last item, from 0.
    using RangeAction = engine::Delegate<void(int beginIndex, int endIndex)>;

    /// Adds it where it is missing; null for no object.
    static MaskShowListen* Get(engine::SceneObject* go);

    /// `isX` is true for a horizontal list, whose items are `fItemW` wide. It removes all other
    /// listeners that code has added to the scroll view.
    void Init(const engine::RectTransform& mask, const engine::Transform& tranContent,
              engine::ScrollView& scrollRect, float fItemH, float space, RangeAction action,
              bool isX, float fItemW);
    void OnValueChanged(engine::Vector2 vec);
    /// Computes the range; true when it differs from the last one.
    bool CheckChanged();
    /// Return the first item whose far edge lies beyond the position.
    int GetShowNum(float pos) const { return FirstBeyond(pos, itemSize_.y); }
    int GetShowNumX(float pos) const { return FirstBeyond(pos, itemSize_.x); }

private:
    int FirstBeyond(float position, float itemSize) const;

    engine::Handle<engine::RectTransform> mask_, content_;
    RangeAction action_;
    engine::Vector2 itemSize_{0};
    float spacing_ = 0;
    bool isHorizontal_ = false;
    int first_ = 0, last_ = 0;
};

}  // namespace game
