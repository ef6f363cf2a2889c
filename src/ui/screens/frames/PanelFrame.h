#pragma once

#include <string>
#include <vector>

#include "core/util/DictionaryEx.h"
#include "engine/scene/Transform.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// The base of the windows whose content is child panels. The scripts' queries group the panels
/// into tabs, numbered from 0 here and from 1 there. A panel is a window with an index and a module
/// of its own; it is created when its tab first opens and is destroyed with the frame.
class PanelFrame : public BaseUI {
public:
    void pressCloseMenu();

    PanelLvlEnum GetLvl() const override { return PanelLvlEnum::SecondUI; }

    engine::Handle<engine::Transform> PanelParent;
    int CurPressBtn = -1;        // the open tab; -1 for none
    engine::Args curPanelParam;  // what the panels are shown with

protected:
    static constexpr int kLocked = 0;
    static constexpr int kUnlocked = 1;

    struct Tab {
        std::vector<int> panels;  // window indices
        std::string name;
        int state = kLocked;
        std::string icon;
    };
    using Panel = engine::Handle<BaseUI>;

    int QueryTabCount() const;
    /// Leaves out the tabs that the scripts do not answer for.
    std::vector<Tab> QueryTabs(int count) const;

    /// Returns null for a number that is no tab.
    Tab* TabAt(int tab);
    bool IsInOpenTab(int panelIdx);
    /// Hides all panels; afterwards no tab is open.
    void HidePanels();
    /// Returns the panel's own `CheckToOpen` for that tab.
    static bool AcceptsTab(BaseUI& panel, int tab);

    /// Returns null for a panel that has not been created.
    BaseUI* FindPanel(int panelIdx) const;
    /// Returns null when the scripts name no template for it. Throws for a broken template.
    BaseUI* FindOrCreatePanel(int panelIdx);
    std::vector<Panel> PanelsExcept(const std::vector<int>& panelIndices) const;
    /// Runs before the new panel is put in its place. `path` is its template, below "ResFile/".
    virtual void OnPanelCreated(BaseUI& /*panel*/, int /*panelIdx*/, const std::string& /*path*/) {}

    /// The scripts of the panels may show the frame again, so loops walk copies of `Tab::panels`.
    std::vector<Tab> tabs_;
    /// Counts the openings of tabs and the hidings of the frame. A panel's script may cause either
    /// while a tab opens, which then stops.
    int changes_ = 0;

private:
    BaseUI* createChildPanel(int panelIdx);

    DictionaryEx<int, Panel> panels_;
};

}  // namespace game
