#pragma once

#include <cstdint>
#include <vector>

#include "core/events/EventContainerOld.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "ui/framework/windows/BaseUI.h"

namespace game {

/// A window of five child panels and the player's money. Tab 0 shows the panels 0 and 1, tab 1 the
/// panels 0 and 2; the other tabs are not open yet. Without a parameter it opens on tab 0, with 1
/// on tab 1.
class CharSysUI final : public BaseUI {
public:
    void OnShow(const engine::Args& param) override;
    void OnHide() override;
    void OnDestroy() override;
    PanelLvlEnum GetLvl() const override { return PanelLvlEnum::SecondUI; }

    void pressBtn(int type) { changePanel(type); }
    /// Does nothing: the window's script closes it.
    void pressCloseMenuBtn() {}
    void changePanel(int index);

    int mCurBtn = -1;  // the open tab

    // Of the template.
    std::vector<engine::Handle<engine::SceneObject>> mPanelList;
    engine::Handle<engine::Label> mGoldText, mVcoinText, mLockVcoinText;

private:
    void ShowMoney(std::int32_t money, std::int32_t diamonds) const;
    void OnPlayerInfoChange(const DataPacket::Pointer& packet);

    EventContainerOld events_{"CharSysUI"};
};

}  // namespace game
