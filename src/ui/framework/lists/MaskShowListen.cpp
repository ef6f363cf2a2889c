#include "ui/framework/lists/MaskShowListen.h"

#include <cmath>
#include <utility>

namespace game {

using engine::ToInt;
using engine::Vector2;

MaskShowListen* MaskShowListen::Get(engine::SceneObject* go) {
    return go != nullptr ? &go->GetOrAdd<MaskShowListen>() : nullptr;
}

void MaskShowListen::Init(const engine::RectTransform& mask, const engine::Transform& tranContent,
                          engine::ScrollView& scrollRect, float fItemH, float space,
                          RangeAction action, bool isX, float fItemW) {
    mask_ = &mask;
    content_ = tranContent.Owner().Get<engine::RectTransform>();
    action_ = std::move(action);
    itemSize_ = {fItemW, fItemH};
    spacing_ = space;
    isHorizontal_ = isX;
    scrollRect.onChanged.RemoveAll();
    scrollRect.onChanged.Add(
        engine::Delegate<void(Vector2)>::To<&MaskShowListen::OnValueChanged>(this));
}

void MaskShowListen::OnValueChanged(Vector2 /*vec*/) {
    if (CheckChanged()) action_(first_, last_);
}

int MaskShowListen::FirstBeyond(float position, float itemSize) const {
    const float pitch = itemSize + spacing_;
    const float item = std::trunc(position / pitch);
    return ToInt(position >= item * pitch + itemSize ? item + 1 : item);
}

bool MaskShowListen::CheckChanged() {
    const int axis = isHorizontal_ ? 0 : 1;
    const float size = itemSize_[axis];
    const float pitch = size + spacing_;
    const float start = content_->AnchoredPosition()[axis] * (isHorizontal_ ? -1.0f : 1.0f);
    const float end = start + mask_->Size()[axis];

    const float tolerance = isHorizontal_ ? 10 : 0;  // hidden units that still count as visible
    const auto reached = static_cast<float>(FirstBeyond(start, size));
    const int first = ToInt(reached * pitch + tolerance < start ? reached + 1 : reached);
    const float begun = std::trunc(end / pitch);
    const int last = ToInt(begun * pitch + size > end ? begun - 1 : begun);
    if (first == first_ && last == last_) return false;
    first_ = first;
    last_ = last;
    return true;
}

}  // namespace game
