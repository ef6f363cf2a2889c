#include "debug/gm/GMBasePanel.h"

#include <fmt/format.h>

#include <optional>

#include "debug/gm/ClientGMFunc.h"
#include "debug/gm/GMManager.h"
#include "engine/base/Text.h"
#include "script/mediators/LuaItemPrefab.h"
#include "ui/framework/windows/OverloadedLua.h"

namespace game {

void GMBasePanel::OnAwake() {
    OnEndEdit(m_inputCommonGM, this, &GMBasePanel::AddEndEidtCommonGM);
    OnEndEdit(m_inputBuyItemID, this, &GMBasePanel::AddEndEidtBuyItemID);
    OnEndEdit(m_inputRefreshUI, this, &GMBasePanel::OnPanelIdEdited);
}

// An input is cleared before its text is run, since a reload may destroy the panel.

void GMBasePanel::AddEndEidtCommonGM(const std::string& cmd) const {
    if (cmd.empty() || !IsEntered()) return;
    m_inputCommonGM->SetContent("");
    GMManager::Instance().SendGM(cmd);
    ClientGMFunc::CallScripts(engine::Split(cmd, ' '));
}

void GMBasePanel::OnPanelIdEdited(const std::string& cmd) const {
    const auto window = engine::ParseInt(cmd);
    if (!window || !IsEntered()) return;
    m_inputRefreshUI->SetContent("");
    OverloadedLua::Instance().ReloadTargetUI(*window);
}

void GMBasePanel::AddEndEidtBuyItemID(const std::string& ItemID) const {
    if (const auto id = engine::ParseInt(ItemID); id && m_inputBuyItemIcon) {
        LuaItemPrefab::Config(&m_inputBuyItemIcon->GetTransform(), *id, std::nullopt, std::nullopt);
    }
}

void GMBasePanel::OnClickBuyItemBtn() const {
    const std::string id = m_inputBuyItemID->Content();
    if (id.empty()) return;
    const std::string count = m_inputBuyItemNum ? m_inputBuyItemNum->Content() : "";
    GMManager::Instance().SendGM(
        fmt::format("ai {0} {1}", id, engine::ParseInt(count).value_or(1)));
}

void GMBasePanel::OnClickReloadScript() const { ClientGMFunc::CallScripts({"rse"}); }

}  // namespace game
