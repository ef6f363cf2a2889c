#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Delegate.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/ScrollView.h"
#include "ui/framework/lists/ListRows.h"

namespace game {

/// An accordion menu: at most one main entry is open and shows its sub-entries. It is made of two
/// scroll views on top of each other, one for the images and tap targets and one for the labels,
/// which follows. Indices count from 1, and 0 is none.
///
/// An image panel has the children "TitleImageItem" (with the arrows "shrink" and "spread") and
/// "ImageChildContent"; a text panel "TitleTextItem/Text" and "TextChildContent".
class MenuScroll final : public engine::Component {
public:
    using Table = std::shared_ptr<engine::LuaTable>;
    using MainAction = engine::Delegate<void(int main)>;
    using SecondAction = engine::Delegate<void(int main, int second)>;

    /// Logs an error and returns null when the object has none.
    static MenuScroll* Get(const engine::SceneObject& obj);

    // The templates of the main panels and of the sub-entries.
    engine::Handle<engine::SceneObject> m_objChildImagePanel, m_objChildTextPanel;
    engine::Handle<engine::SceneObject> m_objChildImageItem, m_objChildTextItem;
    engine::Handle<engine::RectTransform> m_rectImageContent, m_rectTextContent;
    engine::Handle<engine::ScrollView> m_menuImageScroll, m_menuTextScroll;

    int curSelectMainMenuIdx = 0;
    int curSelectSecondMenuIdx = 0;

    // Only kept for scripts.
    bool mainMenuNeedChangeText = true;
    int mainNormalCol = 0, mainSelectCol = 0;
    std::string arrowImg = "common_menu_arrow";
    std::string lineImg = "common_menu_line_gray";
    std::string childBgImg = "common_child_menu_bg";

    // The look; set before the entries. Colours are numbers of `LuaColorEnum`.
    void SetCommonBasicData(bool showArrow, const std::string& imgName, float scroWid, float scroHe,
                            float mainHe, float childWid, float childHe, float mainSpac,
                            float childSpac);
    void SetMainMenuImageBasicData(bool needChange, std::string normalImg, std::string selectImg);
    void SetMainMenuTextBasicData(bool needChange, int normalColor, int selectColor);
    void SetSecondMenuTextBasicData(bool needChange, int normalColor, int selectColor);

    void ClearData();
    /// `func` runs when an entry opens or closes, before its sub-entries are shown: it is the place
    /// to call `SetSecondMenuData`. The tables of names may be null.
    void SetMainMenuData(int count, const engine::LuaTable& childCountTab, MainAction func,
                         const Table& nameTab);
    void SetSecondMenuData(int index, int count, SecondAction func, const Table& mNameTab);

    void ClickMainMenuByIdx(int mIndex);
    /// Of the open main entry.
    void ClickSecondMenuByIdx(int secIdx);
    /// Closes the open entry without calling back.
    void ResetMenu();

    void ClickMainMenu(engine::SceneObject* go);
    void ClickSecondMenu(engine::SceneObject* go);
    void OnScrollChange(engine::Vector2 value);
    void SetArrowState(int mIndex, bool mState);
    void SetMainImageState(int mIndex, bool mState);
    void SetChildItemTextColor(const engine::Transform* tranChildItem, bool bState) const;

private:
    struct MainEntry {
        engine::Handle<engine::Transform> title;              // "TitleImageItem"
        engine::Handle<engine::RectTransform> images, texts;  // hold the sub-entries
        bool hasChildren = false;
    };

    /// Null for an index without an entry.
    const MainEntry* Find(int index) const;
    void ShowOpen(int index, bool isOpen);
    void ClearChoice();
    void Rebuild() const;

    std::vector<MainEntry> entries_;
    MainAction mainAction_;
    SecondAction secondAction_;
    engine::Handle<engine::Transform> chosenLabel_;

    bool showsArrows_ = true;
    bool changesSprites_ = true;
    std::string normalSprite_ = kEntrySprite;
    std::string selectedSprite_ = kSelectedEntrySprite;
    bool colorsChoice_ = true;
    bool keepsTemplateColor_ = true;
    int normalColor_ = 0;
    int chosenColor_ = 9;
    float childWidth_ = 185;
    float childSpacing_ = 0;
};

}  // namespace game
