#pragma once

#include <cstddef>
#include <string>
#include <vector>

#include "debug/gm/GMChildPanelBase.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// The page of the GM panel that finds items by name or id, and gives them to the player.
///
/// A result is an object named by its item id, with the children "BagItemIconPrefab" (the icon,
/// whose own child "IconSel" marks the selection) and "Text".
class GMBuyItemPanel final : public GMChildPanelBase {
public:
    /// Real seconds within which a second click on the selected item buys it.
    static constexpr float F_DOUBLE_SELECT_TIME = 0.3f;

    void OnAwake() override;
    void Init() override;

    /// Returns the ids of at most 99 entries. The key is a regular expression; one that is
    /// malformed finds nothing.
    std::vector<int> FindItemList(const std::string& key) const;
    void OnEndEidtKey(const std::string& key);
    /// Fills a result, or the preview.
    void Config(engine::Transform* tran, int itemID);
    void OnActionItem(engine::SceneObject* go);
    /// Takes a result's icon, or null.
    void SelectItem(engine::Transform* tran);
    void OnClickBuyBtn();

    engine::Handle<engine::Transform> m_tranContent;  // the parent of the results
    engine::Handle<engine::InputField> m_inputNum, m_inputFindKey;
    engine::Handle<engine::SceneObject> m_goItemPrefab;
    engine::Handle<engine::Transform> m_tranShowItemPrefab;  // the preview
    engine::Handle<engine::SceneObject> m_goDesc;            // shown while there are results
    engine::Handle<engine::Transform> m_selectTranItem;
    float m_fSelectTime = 0;
    std::string strContent;  // all items, each as "<-name-id->"

private:
    engine::Routine AddResultLater(float seconds, int itemId);
    void HideResultsFrom(std::size_t first) const;
    void MarkSelection(bool isMarked) const;
    /// 0 without a selection.
    int SelectedId() const;
};

}  // namespace game
