#pragma once

#include <map>
#include <memory>
#include <set>
#include <string>

#include "engine/base/Delegate.h"
#include "engine/lua/Lua.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "ui/framework/lists/ListRows.h"

namespace game {

/// What a tap on a title or an entry calls.
struct DoubleScrollAction {
    engine::Delegate<void(const engine::Value&)> action;
    engine::Value param;
};

/// One text or sprite of a title or an entry.
struct DoubleScrollTypeInfo {
    std::string componentName;   // the path below it
    std::string componentType;   // "Text" or "Image"
    std::string componentValue;  // the text, or the sprite's name
};

/// A list of titles, each of which can unfold its child entries; a title with fewer than two is a
/// leaf. A script gives the whole tree as one table (see docs/widgets.md).
///
/// A title panel has the children "TitleItem" (an image, with "Text" and the arrows "spread" and
/// "shrink") and "ChildContent". That and the content carry vertical line groups.
class DoubleScroll final : public engine::Component {
public:
    using Table = std::shared_ptr<engine::LuaTable>;

    static constexpr const char* NO_SELECT_SPRITE_TARGET = kEntrySprite;
    static constexpr const char* SELECT_SPRITE_TARGET = kSelectedEntrySprite;
    static constexpr const char* NO_SELECT_SPRITE_TEAM = kEntrySprite;
    static constexpr const char* SELECT_SPRITE_TEAM = kSelectedEntrySprite;

    /// Logs an error and returns null when the object has none.
    static DoubleScroll* Get(const engine::SceneObject& obj);

    engine::Handle<engine::SceneObject> m_objChildPanel;  // the template of a title panel
    engine::Handle<engine::SceneObject> m_objChildItem;   // and of an entry
    engine::Handle<engine::RectTransform> m_rectContent;

    /// Builds one title per frame. `selectIndex` counts from 1; `spriteType` is "Target" or "Team",
    /// and anything else keeps the sprites in use.
    void SetData(Table luaData, int selectIndex, const std::string& spriteType);
    void OnClickAction(engine::SceneObject* go);

    // `go` is a "TitleItem" or an entry.
    void InitTitle();
    void InitComp();
    /// Sizes the panels and the content to what is unfolded.
    void UpdateComp();
    void InitItemInfo(engine::SceneObject& go, const engine::LuaTable& luaData);
    void InitChildItemList(engine::SceneObject& go);
    void SetShrinkState(engine::SceneObject& go, bool state);
    bool CheckHasChild(const engine::SceneObject& go) const { return EntryCount(go) > 1; }
    void CheckClickTitleAction(engine::SceneObject& go);
    void CheckClickChildItem(engine::SceneObject& go);
    void SelectTarget(engine::Image* image, engine::Label* text);
    void SelectChild(engine::Transform* tranChildItem);
    static void SetChildItemTextColor(const engine::Transform* tranChildItem, bool bState);

private:
    bool IsTitle(const engine::SceneObject& go) const;
    std::size_t EntryCount(const engine::SceneObject& go) const;
    void SelectTitle(const engine::SceneObject& title);
    void ShowTitle(engine::Image* image, engine::Label* text, bool isSelected) const;
    /// Folds or unfolds a title's entries, which are built the first time.
    void Toggle(engine::SceneObject& title);

    // By the instance id of the title's or entry's object.
    std::map<int, DoubleScrollAction> actions_;
    std::map<int, Table> entries_;  // of every title; may be null
    std::set<int> built_;

    Table data_;
    int titlesBuilt_ = 0;
    int firstSelected_ = 0;
    std::string normalSprite_, selectedSprite_;
    engine::Handle<engine::Image> selectedImage_;
    engine::Handle<engine::Label> selectedText_;
    engine::Handle<engine::Transform> selectedEntry_;
};

}  // namespace game
