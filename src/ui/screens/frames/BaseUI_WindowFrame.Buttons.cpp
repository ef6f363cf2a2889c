#include "ui/screens/frames/BaseUI_WindowFrame.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/ui/RectTransform.h"
#include "ui/framework/text/UIDataMgr.h"

// The side buttons: their layout, their highlight, and the title that follows it.
namespace game {

namespace {

constexpr float kDimmed = 0.45f;

template <class T>
T* At(const std::vector<engine::Handle<T>>& list, int idx) {
    return idx >= 0 && idx < std::ssize(list) ? list[static_cast<std::size_t>(idx)].get() : nullptr;
}

template <class T>
engine::Transform* TransformOf(T* part) {
    return part != nullptr ? &part->GetTransform() : nullptr;
}

void SetAlpha(engine::Graphic* graphic, float alpha) {
    if (graphic != nullptr) graphic->SetColor({1, 1, 1, alpha});
}

std::string Sized(const std::string& text, int size) {
    return fmt::format("<size={}>{}</size>", size, text);
}

}  // namespace

// ---- parts ----

engine::SceneObject* BaseUI_WindowFrame::GetSideBtnObj(int idx) const {
    return At(SideBtnList, idx);
}

engine::Label* BaseUI_WindowFrame::GetSideBtnName(int idx) const {
    return At(SideBtnNameTextList, idx);
}

engine::Image* BaseUI_WindowFrame::GetSideBtnSpr(int idx) const {
    return At(SideBtnSpriteList, idx);
}

engine::Image* BaseUI_WindowFrame::GetSideBtnSelSpr(int idx) const {
    return At(SideBtnSelSpriteList, idx);
}

engine::SceneObject* BaseUI_WindowFrame::GetSideBtnByIdx(int idx) const {
    if (idx > 0) return GetSideBtnObj(idx - 1);
    const engine::Transform* close =
        idx == -1 ? GetTransform().FindChild("Btn_Close/Image") : nullptr;
    return close != nullptr ? &close->Owner() : nullptr;
}

BaseUI_WindowFrame::ButtonParts BaseUI_WindowFrame::PartsOf(int idx) const {
    return {TransformOf(GetSideBtnObj(idx)), TransformOf(GetSideBtnSpr(idx)),
            TransformOf(GetSideBtnSelSpr(idx)), TransformOf(GetSideBtnName(idx))};
}

bool BaseUI_WindowFrame::IsButtonActive(int idx) const {
    const engine::SceneObject* button = GetSideBtnObj(idx);
    return button != nullptr && button->ActiveSelf();
}

bool BaseUI_WindowFrame::IsButtonComplete(int idx) const {
    return GetSideBtnSelSpr(idx) != nullptr && GetSideBtnSpr(idx) != nullptr &&
           GetSideBtnName(idx) != nullptr;
}

// ---- layout ----

void BaseUI_WindowFrame::initPanel() {
    buttonsInUse_ = static_cast<int>(std::min(tabs_.size(), SideBtnList.size()));
    for (int idx = 0; idx < std::ssize(SideBtnList); ++idx) {
        const Tab* tab = TabAt(idx);
        SetSideBtnState(idx, tab != nullptr);
        if (tab == nullptr) continue;
        SetSideBtnName(idx, tab->name);
        SetSideBtnImage(idx, tab->icon);
    }
}

void BaseUI_WindowFrame::SetSideBtnState(int idx, bool state) {
    if (auto* button = GetSideBtnObj(idx)) button->SetActive(state);
    if (auto* icon = GetSideBtnSpr(idx)) icon->SetEnabled(state);
    if (auto* name = GetSideBtnName(idx)) name->SetEnabled(state);
    if (!state) return;

    if (!layout_) {
        const ButtonParts first = PartsOf(0);
        const auto* rect = first[0] ? first[0]->Owner().Get<engine::RectTransform>() : nullptr;
        layout_ = ButtonLayout{.height = rect != nullptr ? rect->Size().y : 0};
        std::ranges::transform(first, layout_->localY.begin(), [](const engine::Transform* part) {
            return part != nullptr ? part->LocalPosition().y : 0;
        });
    }
    float active = 0;
    for (int i = 0; i <= idx && i < std::ssize(SideBtnList); ++i) {
        if (IsButtonActive(i)) ++active;
    }
    if (active == 0) return;
    const float offset = mBtnSpacing * active + (active - 1) * layout_->height;
    const ButtonParts parts = PartsOf(idx);
    for (std::size_t i = 0; i < parts.size(); ++i) {
        if (parts[i] == nullptr) continue;
        parts[i]->SetLocalPosition({parts[i]->LocalPosition().x, layout_->localY[i] - offset, 0});
    }
}

void BaseUI_WindowFrame::SetSideBtnName(int idx, const std::string& name) {
    engine::Label* label = GetSideBtnName(idx);
    if (label == nullptr) return;
    const std::size_t length = engine::ToUtf16(name).size();
    label->SetContent(Sized(name, length > 8 ? 15 : length > 3 ? 18 : 20));
}

void BaseUI_WindowFrame::SetSideBtnImage(int idx, const std::string& name) {
    if (auto* icon = GetSideBtnSpr(idx)) icon->SetSprite(UIDataMgr::LoadSprite(name));
}

// ---- highlight ----

void BaseUI_WindowFrame::SetCaptionAlpha(int idx, float alpha) {
    if (GetSideBtnName(idx) == nullptr || GetSideBtnSpr(idx) == nullptr) return;
    SetAlpha(GetSideBtnName(idx), alpha);
    SetAlpha(GetSideBtnSpr(idx), alpha);
}

void BaseUI_WindowFrame::ShowBtnList(int nIndex) {
    if (TabAt(nIndex) == nullptr) return;
    sweep_.Stop();
    int previous = nIndex;
    for (int idx = 0; idx < buttonsInUse_; ++idx) {
        if (!IsButtonComplete(idx) || GetSideBtnSelSpr(idx)->Color().a == 0) continue;
        SetCaptionAlpha(idx, kDimmed);
        SetAlpha(GetSideBtnSelSpr(idx), 0);
        previous = idx;
    }
    if (isFirstHighlight_) {
        if (!IsButtonComplete(nIndex)) return;
        SetAlpha(GetSideBtnSelSpr(nIndex), 1);
        SetCaptionAlpha(nIndex, 1);
        isFirstHighlight_ = false;
    } else {
        sweep_ = StartRoutine(btnListEffect(nIndex, previous));
    }
    if (const Tab* open = TabAt(CurPressBtn); open != nullptr && WindowNameText) {
        const std::size_t length = engine::ToUtf16(open->name).size();
        WindowNameText->SetContent(Sized(open->name, length > 3 ? 20 : 24));
    }
}

engine::Routine BaseUI_WindowFrame::btnListEffect(int target, int start) {
    const int step = target < start ? -1 : 1;
    for (int idx = start; idx != target + step; idx += step) {
        if (GetSideBtnSelSpr(idx) == nullptr || !IsButtonActive(idx)) continue;
        SetAlpha(GetSideBtnSelSpr(idx), 1);
        co_await engine::Wait::Seconds(doInterval);
        if (idx != target) SetAlpha(GetSideBtnSelSpr(idx), 0);
    }
    SetCaptionAlpha(target, 1);
}

}  // namespace game
