#pragma once

#include <string>

#include "debug/gm/GMChildPanelBase.h"
#include "engine/scene/SceneObject.h"

namespace game {

/// The first page of the GM panel: any command, an item by its id, and reloads.
class GMBasePanel final : public GMChildPanelBase {
public:
    void OnAwake() override;

    /// With Return: sends the whole text as one command, and hands its words to the scripts.
    void AddEndEidtCommonGM(const std::string& cmd) const;
    /// Shows the item's icon.
    void AddEndEidtBuyItemID(const std::string& ItemID) const;
    void OnClickBuyItemBtn() const;
    void OnClickReloadScript() const;
    /// With Return: opens the window of that id anew.
    void OnPanelIdEdited(const std::string& cmd) const;

    engine::Handle<engine::InputField> m_inputCommonGM, m_inputBuyItemID, m_inputBuyItemNum;
    engine::Handle<engine::SceneObject> m_inputBuyItemIcon;
    engine::Handle<engine::InputField> m_inputRefreshUI;
};

}  // namespace game
