#include "ui/framework/lists/RecyclingGrid.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <glm/common.hpp>

#include "engine/ui/controls/ScrollView.h"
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

Vector2 RecyclingGrid::CellAt(int index) const {
    const int perLine = std::max(ConstraintCount, 1);
    Vector2 cell(0);  // column and row
    if (arrangeType == ArrangeType::Horizontal) cell = Vector2(index % perLine, index / perLine);
    if (arrangeType == ArrangeType::Vertical) cell = Vector2(index / perLine, index % perLine);
    return layout_.offset + (cell + 0.5f) * Vector2(layout_.pitch.x, -layout_.pitch.y);
}

void RecyclingGrid::ResetChildPosition() {
    if (layout_.layers.empty()) return;
    const int perLine = std::max(ConstraintCount, 1);
    const float lines =
        std::ceil(static_cast<float>(layout_.layers.front().size()) / static_cast<float>(perLine));
    if (arrangeType == ArrangeType::Horizontal) span_ = layout_.pitch.y * lines;
    if (arrangeType == ArrangeType::Vertical) span_ = layout_.pitch.x * lines;

    const float centre = ViewInContent().centre;
    Vector2 size(0);
    ForEachItem([&](Transform& item, int slot, int layer) {
        // If the view is scrolled, the items then move from the first cells to the visible ones.
        Vector2 position = CellAt(slot);
        const bool isBehind = axis_ == 0 ? position.x < centre : position.y > centre;
        if (isBehind) position = Wrapped(position, centre);
        item.SetLocalPosition(Vector3(position, 0));
        const int index = getRealIndex(position);
        const bool hasData = HasData(index);
        cullContent = hasData;
        item.Owner().SetActive(hasData);
        if (!hasData) return;
        if (layer == 0) {
            size = glm::max(size, SizeUpTo(position));
            content_->SetSize(size);
        }
        UpdateItem(item, slot, index, layer);
    });
}

RecyclingGrid::Stretch RecyclingGrid::ViewInContent() const {
    // Taken locally each time, it also holds while the window is scaled, moved or resized.
    const engine::Rect view = view_->Rect();
    const Vector2 origin = GetTransform().LocalPosition();
    const float scale = GetTransform().LocalScale()[axis_];
    return {.centre = (view.Center() - origin)[axis_] / scale,
            .length = Vector2(view.width, view.height)[axis_] / scale};
}

void RecyclingGrid::FitContent() {
    if (content_) UpdateRectsize(CellAt(std::max(maxIndex, 1) - 1));
}

void RecyclingGrid::WrapContent() {
    if (!view_) return;
    const auto [centre, length] = ViewInContent();
    const float reach = length / 2 + layout_.pitch[axis_];

    ForEachItem([&](Transform& item, int slot, int layer) {
        const Vector2 before = item.LocalPosition();
        const Vector2 position = Wrapped(before, centre);
        if (cullContent) {
            const bool isNear = std::abs(position[axis_] - centre) < reach;
            item.Owner().SetActive(isNear && HasData(getRealIndex(position)));
        }
        if (position == before) return;
        if (layer == 0) content_->SetSize(glm::max(content_->Size(), SizeUpTo(position)));
        item.SetLocalPosition(Vector3(position, 0));
        UpdateItem(item, slot, getRealIndex(position), layer);
    });
}

Vector2 RecyclingGrid::Wrapped(Vector2 position, float centre) const {
    constexpr int kMaxSpans = 10000;  // a script may put the content anywhere
    const float direction = position[axis_] < centre ? 1 : -1;
    for (int i = 0; i < kMaxSpans && span_ > 0; ++i) {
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
