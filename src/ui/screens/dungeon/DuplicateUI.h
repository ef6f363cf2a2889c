#pragma once

#include <vector>

#include "core/events/EventContainerOld.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// The dungeon window: a child panel for each tab, and the player's money. The third tab is not
/// open yet. Its first parameter is the tab, and the panel gets all of them.
class DuplicateUI final : public BaseUI {
public:
    void OnShow(const engine::Args& param) override;
    void OnHide() override;
    void OnDestroy() override;
    PanelLvlEnum GetLvl() const override { return PanelLvlEnum::SecondUI; }

    void pressBtn(int index) { changePanel(index, nullptr); }
    void pressCloseMenuBtn();
    /// Does nothing for a number that is no tab.
    void changePanel(int index, const engine::Args& param);

    int mCurBtn = -1;  // the open tab

    // Of the template.
    std::vector<engine::Handle<engine::SceneObject>> mBtnList, mPanelList;
    engine::Handle<engine::Label> mGoldText, mVcoinText;
    engine::Handle<engine::Label> mLockcoinText;  // the bound diamonds

private:
    void MarkTabs() const;
    void OnPlayerInfoChange(const DataPacket::Pointer& packet);

    EventContainerOld events_{"DuplicateUI"};
};

}  // namespace game
