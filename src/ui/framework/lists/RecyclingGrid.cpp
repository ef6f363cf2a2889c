#include "ui/framework/lists/RecyclingGrid.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <glm/common.hpp>

#include "engine/ui/ScrollView.h"
#include "script/lua/LuaComponent.h"

namespace game {

using engine::Handle;
using engine::RectTransform;
using engine::Transform;
using engine::Vector2;
using engine::Vector3;

RecyclingGrid::Layer RecyclingGrid::ItemsOf(const Transform& root) {
    Layer items;
    for (std::size_t i = 0; i < root.ChildCount(); ++i) {
        auto& rect = root.Child(i)->Owner().GetOrAdd<RectTransform>();
        rect.SetAnchorMin({0, 1});
        rect.SetAnchorMax({0, 1});
        items.emplace_back(root.Child(i));
    }
    return items;
}

template <class F>
void RecyclingGrid::ForEachItem(const F& visit) {
    const Handle self(this);
    const auto& layers = layout_.layers;
    for (std::size_t slot = 0; !layers.empty() && slot < layers.front().size(); ++slot) {
        for (std::size_t layer = 0; self && layer < layers.size(); ++layer) {
            Transform* item = slot < layers[layer].size() ? layers[layer][slot].get() : nullptr;
            if (item != nullptr) visit(*item, static_cast<int>(slot), static_cast<int>(layer));
        }
    }
}

void RecyclingGrid::InitList() {
    InitValue();
    layout_ = ReadLayout();
    ResetChildPosition();
}

void RecyclingGrid::InitValue() {
    ConstraintCount = std::max(ConstraintCount, 1);
    minIndex = std::min(minIndex, maxIndex);
    const engine::SceneObject& parent = Handle(GetTransform().Parent())->Owner();
    const Handle scroll(parent.Get<engine::ScrollView>());
    axis_ = scroll->horizontal ? 0 : 1;
    view_ = parent.Get<RectTransform>();
    content_ = &Owner().GetOrAdd<RectTransform>();
    content_->SetPivot({0, 1});
    startPosition_ = content_->AnchoredPosition();

    const auto listener = engine::Delegate<void(Vector2)>::To<&RecyclingGrid::OnScrolled>(this);
    scroll->onChanged.Remove(listener);
    scroll->onChanged.Add(listener);
}

void RecyclingGrid::ResetPosition() {
    if (content_) content_->SetAnchoredPosition(startPosition_);
}

void RecyclingGrid::ResetChildPosition() {
    if (layout_.layers.empty()) return;
    const int perLine = std::max(ConstraintCount, 1);
    const Vector2 pitch = layout_.pitch;
    const float lines =
        std::ceil(static_cast<float>(layout_.layers.front().size()) / static_cast<float>(perLine));
    if (arrangeType == ArrangeType::Horizontal) span_ = pitch.y * lines;
    if (arrangeType == ArrangeType::Vertical) span_ = pitch.x * lines;

    ForEachItem([&](Transform& item, int slot, int layer) {
        Vector2 cell(0);  // column and row
        if (arrangeType == ArrangeType::Horizontal) cell = Vector2(slot % perLine, slot / perLine);
        if (arrangeType == ArrangeType::Vertical) cell = Vector2(slot / perLine, slot % perLine);
        const Vector2 position = layout_.offset + (cell + 0.5f) * Vector2(pitch.x, -pitch.y);
        item.SetLocalPosition(Vector3(position, 0));
        const bool hasData = !HasRange() || (slot >= minIndex && slot <= maxIndex);
        cullContent = hasData;
        item.Owner().SetActive(hasData);
        if (!hasData) return;
        if (layer == 0) UpdateRectsize(position);
        UpdateItem(item, slot, slot, layer);
    });
}

void RecyclingGrid::WrapContent() {
    if (!view_) return;
    // The view in the content's space. Taken locally in each pass, it also holds while the window
    // is scaled, moved or resized.
    const engine::Rect view = view_->Rect();
    const Vector2 origin = GetTransform().LocalPosition();
    const float scale = GetTransform().LocalScale()[axis_];
    const float centre = (view.Center() - origin)[axis_] / scale;
    const float reach = Vector2(view.width, view.height)[axis_] / scale / 2 + layout_.pitch[axis_];

    ForEachItem([&](Transform& item, int slot, int layer) {
        const Vector2 before = item.LocalPosition();
        const Vector2 position = Wrapped(before, centre);
        if (cullContent) item.Owner().SetActive(std::abs(position[axis_] - centre) < reach);
        if (position == before) return;
        if (layer == 0) content_->SetSize(glm::max(content_->Size(), SizeUpTo(position)));
        item.SetLocalPosition(Vector3(position, 0));
        UpdateItem(item, slot, getRealIndex(position), layer);
    });
}

Vector2 RecyclingGrid::Wrapped(Vector2 position, float centre) const {
    constexpr int kMostSpans = 10000;  // a script may put the content anywhere
    const float direction = position[axis_] < centre ? 1 : -1;
    for (int i = 0; i < kMostSpans && span_ > 0; ++i) {
        if (!((centre - position[axis_]) * direction > span_ / 2)) break;
        Vector2 next = position;
        next[axis_] += direction * span_;
        const int index = getRealIndex(next);
        if (HasRange() && (index < minIndex || index >= maxIndex)) break;
        position = next;
    }
    return position;
}

Vector2 RecyclingGrid::SizeUpTo(Vector2 position) const {
    const Vector2 pitch = layout_.pitch;
    const Vector2 across = pitch * static_cast<float>(ConstraintCount);
    return arrangeType == ArrangeType::Vertical ? Vector2(position.x + pitch.x / 2, across.y)
                                                : Vector2(across.x, pitch.y / 2 - position.y);
}

void RecyclingGrid::UpdateRectsize(Vector2 pos) { content_->SetSize(SizeUpTo(pos)); }

int RecyclingGrid::getRealIndex(Vector2 pos) const {
    pos -= layout_.offset;
    const double row = std::ceil(-pos.y / layout_.pitch.y) - 1;
    const double column = std::ceil(pos.x / layout_.pitch.x) - 1;
    return engine::ToInt(arrangeType == ArrangeType::Horizontal ? ConstraintCount * row + column
                                                                : ConstraintCount * column + row);
}

void RecyclingGrid::UpdateItem(Transform& item, int slot, int index, int layer) {
    item.Owner().SetName(std::to_string(index));
    InitLuaTable();
    if (module_) Fill(*module_, item.Owner(), slot, index, layer);
}

void RecyclingGrid::InitLuaTable() {
    if (!module_ && ClassFuncName) module_ = LuaComponent::GetLuaComponent(ClassFuncName.get());
}

int RecyclingGrid::sortByName(const Transform& a, const Transform& b) {
    return a.Owner().Name().compare(b.Owner().Name());
}

}  // namespace game
