/*
 * Gives the concrete groups their shared tools: which children count, how much room the padding
 * leaves and where a block of a given size begins. Starts are measured from the left or the top
 * throughout, and Put alone translates them into anchors, pivot and the upward y axis.
 */
#include "engine/ui/layout/LayoutGroup.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/LayoutElement.h"

namespace engine {

bool LayoutGroup::TakeChanges() {
    const unsigned tree = GetTransform().TreeVersion();
    if (seen_ == *this && seenTree_ == tree) return false;
    seen_ = *this;
    seenTree_ = tree;
    return true;
}

std::vector<RectTransform*> LayoutGroup::Children() const {
    std::vector<RectTransform*> children;
    const Transform& transform = GetTransform();
    for (std::size_t i = 0; i < transform.ChildCount(); ++i) {
        const SceneObject& child = transform.Child(i)->Owner();
        auto* rect = child.Get<RectTransform>();
        if (rect == nullptr || !child.ActiveSelf()) continue;
        const auto* element = child.Get<LayoutElement>();
        // A disabled LayoutElement does not take its child out, even with ignoreLayout set.
        if (element == nullptr || !element->Enabled() || !element->ignoreLayout) {
            children.push_back(rect);
        }
    }
    return children;
}

float LayoutGroup::PaddingSum(int direction) const {
    return direction == 0 ? padding.left + padding.right : padding.top + padding.bottom;
}

float LayoutGroup::PaddingStart(int direction) const {
    return direction == 0 ? padding.left : padding.top;
}

float LayoutGroup::InnerSize(int direction) const {
    return Owner().Get<RectTransform>()->Size()[direction] - PaddingSum(direction);
}

float LayoutGroup::Alignment(int direction) const {
    const int anchor = static_cast<int>(childAlignment);
    // The anchors run in rows of three: 5 gives 5 % 3 = 2, so 1 across, and 5 / 3 = 1, so 0.5
    // down.
    return static_cast<float>(direction == 0 ? anchor % 3 : anchor / 3) / 2;
}

float LayoutGroup::Start(int direction, float size) const {
    // With padding 10, 300 inside, size 100 and alignment 0.5 this is 10 + 200 * 0.5 = 110.
    return PaddingStart(direction) + (InnerSize(direction) - size) * Alignment(direction);
}

void LayoutGroup::Put(RectTransform& child, int direction, float start, float size) {
    // All hang at the upper left corner.
    Vector2 anchorMin = child.AnchorMin();
    Vector2 anchorMax = child.AnchorMax();
    // Equal anchors make the size delta the size itself.
    anchorMin[direction] = anchorMax[direction] = static_cast<float>(direction);
    if (anchorMin != child.AnchorMin()) child.SetAnchorMin(anchorMin);
    if (anchorMax != child.AnchorMax()) child.SetAnchorMax(anchorMax);
    Vector2 whole = child.SizeDelta();
    if (whole[direction] != size) {
        whole[direction] = size;
        child.SetSizeDelta(whole);
    }
    Vector2 place = child.AnchoredPosition();
    const float pivot = child.Pivot()[direction];
    // Start 10, size 100 and pivot 0.5 give 60 across but -60 down, since y grows upward.
    place[direction] = direction == 0 ? start + size * pivot : -start - size * (1 - pivot);
    child.SetAnchoredPosition(place);
}

}  // namespace engine
