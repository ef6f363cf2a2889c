#include "ui/framework/lists/MenuScroll.h"

#include <stdexcept>
#include <utility>

#include "core/util/Debuger.h"
#include "engine/ui/layout/LineGroup.h"
#include "script/extensions/VeltExtend.h"
#include "script/queries/LuaColorManager.h"
#include "ui/framework/GlobalTools.h"
#include "ui/framework/pointer/ActivityButton.h"
#include "ui/framework/windows/SpriteManager.h"

namespace game {

using engine::Handle;
using engine::Image;
using engine::Label;
using engine::RectTransform;
using engine::SceneObject;
using engine::Transform;
using engine::Vector2;

namespace {

/// Gives a container of rows its width and spacing; its layout sets the height.
void ResetContainer(RectTransform& container, float width, float spacing) {
    container.SetSize({width, 0});
    Handle(container.Owner().Get<engine::LineGroup>())->spacing = spacing;
}

/// Returns the row with that number, named by it.
Transform& NumberedRow(const RectTransform& container, int number, const SceneObject& source) {
    Transform& row =
        ReuseOrAddRow(container.GetTransform(), static_cast<std::size_t>(number - 1), source);
    row.Owner().SetName(std::to_string(number));
    return row;
}

void ShowName(const Transform& row, std::string_view path, const MenuScroll::Table& names,
              int number) {
    if (names) ComponentAt<Label>(row, path)->SetContent(names->Get(number).Text());
}

/// A count from a script that would build rows without end is refused.
void CheckCount(int count) {
    constexpr int kMaxRows = 10000;
    if (count < 0 || count > kMaxRows) throw std::out_of_range("a menu cannot have so many rows");
}

}  // namespace

MenuScroll* MenuScroll::Get(const SceneObject& obj) {
    auto* found = obj.Get<MenuScroll>();
    if (found == nullptr) Debuger::LogError("MenuScroll预制体没有挂脚本");
    return found;
}

// ---- the look ----

void MenuScroll::SetCommonBasicData(bool showArrow, const std::string& /*imgName*/, float scroWid,
                                    float scroHe, float mainHe, float childWid, float childHe,
                                    float mainSpac, float childSpac) {
    ClearData();
    showsArrows_ = showArrow;
    childWidth_ = childWid;
    childSpacing_ = childSpac;
    Owner().GetOrAdd<RectTransform>().SetSize({scroWid, scroHe});
    ResetContainer(*m_rectImageContent, scroWid, mainSpac);
    ResetContainer(*m_rectTextContent, scroWid, mainSpac);
    for (const auto& panel : {m_objChildImagePanel, m_objChildTextPanel}) {
        panel->GetOrAdd<RectTransform>().SetSize({scroWid, mainHe});
    }
    for (const auto& item : {m_objChildImageItem, m_objChildTextItem}) {
        item->GetOrAdd<RectTransform>().SetSize({childWid, childHe});
    }
}

void MenuScroll::SetMainMenuImageBasicData(bool needChange, std::string normalImg,
                                           std::string selectImg) {
    changesSprites_ = needChange;
    normalSprite_ = std::move(normalImg);
    selectedSprite_ = std::move(selectImg);
}

void MenuScroll::SetMainMenuTextBasicData(bool needChange, int normalColor, int selectColor) {
    mainMenuNeedChangeText = needChange;
    mainNormalCol = normalColor;
    mainSelectCol = selectColor;
}

void MenuScroll::SetSecondMenuTextBasicData(bool needChange, int normalColor, int selectColor) {
    colorsChoice_ = needChange;
    keepsTemplateColor_ = false;
    normalColor_ = normalColor;
    chosenColor_ = selectColor;
}

// ---- building ----

void MenuScroll::ClearData() {
    ResetMenu();  // the rows of an open entry would stay below the next data
    entries_.clear();
}

void MenuScroll::SetMainMenuData(int count, const engine::LuaTable& childCountTab, MainAction func,
                                 const Table& nameTab) {
    CheckCount(count);
    mainAction_ = std::move(func);
    ClearData();
    for (int number = 1; number <= count; ++number) {
        const bool hasChildren = childCountTab.Get(number).Number<std::int32_t>() > 0;
        const Transform& images = NumberedRow(*m_rectImageContent, number, *m_objChildImagePanel);
        const Transform& texts = NumberedRow(*m_rectTextContent, number, *m_objChildTextPanel);
        const Handle title(images.FindChild("TitleImageItem"));
        entries_.push_back({title, ComponentAt<RectTransform>(images, "ImageChildContent"),
                            ComponentAt<RectTransform>(texts, "TextChildContent"), hasChildren});
        SetMainImageState(number, false);
        if (showsArrows_) ComponentAt<Image>(*title, "shrink")->SetEnabled(hasChildren);
        ActivityButton::Get(title->Owner()).action =
            ActivityButton::Tapped::To<&MenuScroll::ClickMainMenu>(this);
        ShowName(texts, "TitleTextItem/Text", nameTab, number);
    }
    VeltExtend::EX_HideChild(m_rectImageContent->GetTransform(), count);
    VeltExtend::EX_HideChild(m_rectTextContent->GetTransform(), count);
    Rebuild();

    const auto listener = engine::Delegate<void(Vector2)>::To<&MenuScroll::OnScrollChange>(this);
    m_menuImageScroll->onChanged.Remove(listener);
    m_menuImageScroll->onChanged.Add(listener);
}

void MenuScroll::SetSecondMenuData(int index, int count, SecondAction func, const Table& mNameTab) {
    CheckCount(count);
    if (Find(index) == nullptr) throw std::out_of_range("the menu has no such main entry");
    secondAction_ = std::move(func);
    const MainEntry entry = *Find(index);
    for (const auto& container : {entry.images, entry.texts}) {
        ResetContainer(*container, childWidth_, childSpacing_);
        VeltExtend::EX_HideChild(container->GetTransform(), count);
    }
    for (int number = 1; number <= count; ++number) {
        ActivityButton::Get(NumberedRow(*entry.images, number, *m_objChildImageItem).Owner())
            .action = ActivityButton::Tapped::To<&MenuScroll::ClickSecondMenu>(this);
        const Transform& label = NumberedRow(*entry.texts, number, *m_objChildTextItem);
        ShowName(label, "Text", mNameTab, number);
        if (!keepsTemplateColor_) SetChildItemTextColor(&label, false);
    }
    Rebuild();
}

void MenuScroll::Rebuild() const {
    engine::LayoutPart::RebuildNow(*m_rectImageContent);
    engine::LayoutPart::RebuildNow(*m_rectTextContent);
}

void MenuScroll::OnScrollChange(Vector2 /*value*/) {
    m_menuTextScroll->SetNormalizedPosition(
        {m_menuTextScroll->NormalizedPosition().x, m_menuImageScroll->NormalizedPosition().y});
}

// ---- selection ----

const MenuScroll::MainEntry* MenuScroll::Find(int index) const {
    const bool exists = index >= 1 && index <= static_cast<int>(entries_.size());
    return exists ? &entries_[static_cast<std::size_t>(index - 1)] : nullptr;
}

void MenuScroll::ClickMainMenu(SceneObject* go) {
    if (!mainAction_) return;
    const auto index =
        engine::ParseInt(Handle(Handle(go)->GetTransform().Parent())->Owner().Name());
    if (!index) return Debuger::LogError("主菜单idx有误");
    if (*index != curSelectMainMenuIdx) return ClickMainMenuByIdx(*index);
    const Handle self(this);
    mainAction_(*index);
    if (!self) return;
    ResetMenu();
    Rebuild();
}

void MenuScroll::ClickMainMenuByIdx(int mIndex) {
    const Handle self(this);
    mainAction_(mIndex);
    if (!self) return;
    ResetMenu();
    ShowOpen(mIndex, true);
    curSelectMainMenuIdx = mIndex;
    Rebuild();
}

void MenuScroll::ClickSecondMenu(SceneObject* go) {
    const auto index = engine::ParseInt(Handle(go)->Name());
    if (secondAction_ && index && *index != curSelectSecondMenuIdx) ClickSecondMenuByIdx(*index);
}

void MenuScroll::ClickSecondMenuByIdx(int secIdx) {
    const Handle self(this);
    curSelectSecondMenuIdx = secIdx;
    secondAction_(curSelectMainMenuIdx, secIdx);
    const MainEntry* open = self ? Find(curSelectMainMenuIdx) : nullptr;
    if (open == nullptr) return;
    ClearChoice();
    if (colorsChoice_) {
        chosenLabel_ = open->texts->GetTransform().Child(static_cast<std::size_t>(secIdx) - 1);
        SetChildItemTextColor(chosenLabel_.get(), true);
    }
    Rebuild();
}

void MenuScroll::ResetMenu() {
    ShowOpen(curSelectMainMenuIdx, false);
    ClearChoice();
    curSelectMainMenuIdx = curSelectSecondMenuIdx = 0;
}

void MenuScroll::ClearChoice() {
    SetChildItemTextColor(std::exchange(chosenLabel_, nullptr).get(), false);
}

void MenuScroll::ShowOpen(int index, bool isOpen) {
    const MainEntry* entry = Find(index);
    if (entry == nullptr || !entry->title) return;
    SetArrowState(index, isOpen);
    SetMainImageState(index, isOpen);
    for (const auto& container : {entry->images, entry->texts}) {
        if (container) container->Owner().SetActive(isOpen);
    }
}

void MenuScroll::SetArrowState(int mIndex, bool mState) {
    const MainEntry* entry = Find(mIndex);
    if (!showsArrows_ || entry == nullptr || !entry->hasChildren) return;
    ComponentAt<Image>(*entry->title, "shrink")->SetEnabled(!mState);
    ComponentAt<Image>(*entry->title, "spread")->SetEnabled(mState);
}

void MenuScroll::SetMainImageState(int mIndex, bool mState) {
    const MainEntry* entry = Find(mIndex);
    if (!changesSprites_ || entry == nullptr) return;
    Handle(entry->title->Owner().Get<Image>())
        ->SetSprite(SpriteManager::Instance().GetSprite(mState ? selectedSprite_ : normalSprite_));
}

void MenuScroll::SetChildItemTextColor(const Transform* tranChildItem, bool bState) const {
    if (tranChildItem == nullptr) return;
    const engine::Color color = LuaColorManager::ColorX(bState ? chosenColor_ : normalColor_);
    // Sub-entries are coloured while their main entry is closed, and so inactive.
    for (const auto& label :
         tranChildItem->Owner().AllInChildren<Label>(/*includeInactive=*/true)) {
        label->SetColor(color);
    }
}

}  // namespace game
