#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "script/lua/DefineLuaDelegate.h"
#include "ui/screens/frames/PanelFrame.h"

namespace game {

/// The tabbed window: a column of side buttons, a title, a currency bar and the child panels of the
/// open tab. The first show parameter is the tab to open; without one, the last one opens again.
/// Every part of the template may be missing.
class BaseUI_WindowFrame : public PanelFrame {
public:
    static constexpr float mBtnSpacing = 10;

    // ---- tabs ----

    /// A side button was pressed.
    void pressBtn(int idx);
    /// Opens a tab, unless the scripts' gate or a panel refuses. A locked one gives a notice.
    void ResetBtnIndex(int idx);
    /// Stops listening for the logout.
    void clear();

    BaseUI* GetChildPanel(int idx) const override { return FindPanel(idx); }
    void OnShow(const engine::Args& param) override;
    void OnHide() override;
    void OnDestroy() override;
    void OnEnabled() override;

    // ---- side buttons (BaseUI_WindowFrame.Buttons.cpp) ----

    /// Gives each tab a button, and switches the rest off.
    void initPanel();
    /// A button that is switched on moves below the active ones before it.
    void SetSideBtnState(int idx, bool state);
    void SetSideBtnName(int idx, const std::string& name);
    void SetSideBtnImage(int idx, const std::string& name);
    /// Moves the highlight to that button, and sets the title.
    void ShowBtnList(int nIndex);
    /// Counts from 1; -1 is the close button.
    engine::SceneObject* GetSideBtnByIdx(int idx) const;

    // These count from 0, and return null beyond their list.
    engine::SceneObject* GetSideBtnObj(int idx) const;
    engine::Label* GetSideBtnName(int idx) const;
    engine::Image* GetSideBtnSpr(int idx) const;
    engine::Image* GetSideBtnSelSpr(int idx) const;

    // ---- currency bar (BaseUI_WindowFrame.Currency.cpp) ----

    /// Writes an amount of money as the scripts format it.
    void GetGoldNumText(std::int64_t num, engine::Label* text);
    void OnUpdPlayerDetailNotify(const DataPacket::Pointer& packet);

    // The four parts of a side button are moved one by one, so none is the child of another.
    std::vector<engine::Handle<engine::SceneObject>> SideBtnList;
    std::vector<engine::Handle<engine::Label>> SideBtnNameTextList;
    std::vector<engine::Handle<engine::Image>> SideBtnSpriteList;
    std::vector<engine::Handle<engine::Image>> SideBtnSelSpriteList;
    engine::Handle<engine::SceneObject> BlackBg;
    engine::Handle<engine::Label> WindowNameText;
    engine::Handle<engine::Label> mGoldText, mLockVcoinText, mVcoinText;
    engine::Handle<engine::Transform> tranGold, tranLockVcoin, tranVcoin;
    float doInterval = 0.005f;  // seconds that the moving highlight stays on a button
    int preOpenIdx = 0;         // the tab for the next show without parameters

private:
    /// The object, icon, selected image and name of a side button; null where one is missing.
    using ButtonParts = std::array<engine::Transform*, 4>;

    /// Where the template has the first side button.
    struct ButtonLayout {
        float height = 0;
        std::array<float, 4> localY = {};  // in the order of `ButtonParts`
    };

    void OnPanelCreated(BaseUI& panel, int panelIdx, const std::string& path) override;
    void RefreshTabs(int count);
    /// Returns the unlocked tabs.
    std::vector<int> RefreshTabStates(int count);
    int ChooseTab(const engine::Args& param, const std::vector<int>& unlocked) const;
    bool CheckPanels(const std::vector<int>& panelIndices, int tab);
    /// Only the first tab of a show gets more than the first parameter.
    void KeepFirstParam();
    /// Returns false when the tab has no button.
    bool AnchorRedDot(int tab) const;
    void OnLogout(const DataPacket::Pointer&) { clear(); }
    /// One for each window, so that frames shown together all get the events.
    std::string ListenerName() const;

    ButtonParts PartsOf(int idx) const;
    bool IsButtonActive(int idx) const;
    bool IsButtonComplete(int idx) const;
    void SetCaptionAlpha(int idx, float alpha);
    engine::Routine btnListEffect(int target, int start);

    void FillCurrencyBar();
    void Pulse(engine::Handle<engine::Transform> icon);
    static engine::Routine ShakeGlod(engine::Handle<engine::Transform> icon);

    ScriptCall<engine::Delegate<bool(int)>> gate_{"UIPanelDefinition", "CheckToOpen"};
    int buttonsInUse_ = 0;
    std::optional<ButtonLayout> layout_;
    bool isFirstHighlight_ = true;  // since the last show; it appears without a sweep
    engine::RoutineHandle sweep_, pulse_;
};

}  // namespace game
