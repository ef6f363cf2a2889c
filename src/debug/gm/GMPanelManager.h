#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "core/events/DataPacket.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/controls/InputField.h"

namespace game {

/// The GM panel: a column of tabs, the player's three currencies, and a page for each tab. A page
/// is the child of the panel that is named like its tab.
class GMPanelManager final : public engine::Component {
public:
    static constexpr std::int32_t MAX_GM_NUM = 999999999;
    static constexpr std::int32_t STEP_MONEY_NUM = 5000000;

    /// Selects the first tab and shows the currencies. To be called after showing the panel.
    void Init();
    void OnClickCloseBtn() const { Owner().SetActive(false); }

    /// Adds a fixed amount of money (0), diamonds (1) or bound diamonds (2).
    void OnAddIcon(int index) const;
    /// Returns -1 for a text that is no integer.
    static int CheckIsNum(const std::string& strNum);
    // The text is the new total, if Return has ended it. An amount is never lowered.
    void OnEndInputAddMoney(const std::string& text) const;
    void OnEndInputAddDiamonds(const std::string& text) const;
    void OnEndInputAddBindDiamonds(const std::string& text) const;
    void OnUpdPlayerDetailNotify(const DataPacket::Pointer& param);

    engine::SceneObject* GetChildPanel(const std::string& strName) const;
    void OnClickGMPanel(engine::SceneObject* goBtn);
    void ShowGMChildPanel(const std::string& strName) const;

    void OnCreated() override;
    void OnDestroyed() override;

    engine::Handle<engine::Transform> m_tranBtnList;  // its children are the tabs
    engine::Handle<engine::InputField> m_inputMoney, m_inputDiamonds, m_inputBindDiamonds;
    std::map<std::string, engine::Handle<engine::SceneObject>> dicGoPanel;  // pages seen so far

private:
    struct Currency;
    static const Currency kCurrencies[3];

    void RaiseTo(const Currency& currency, const std::string& total) const;
};

}  // namespace game
