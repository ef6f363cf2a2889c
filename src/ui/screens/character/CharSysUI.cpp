#include "ui/screens/character/CharSysUI.h"

#include <utility>

#include "core/events/EventNameDefine.h"
#include "data/player/PlayerInfoMgr.h"
#include "ui/framework/windows/WindowParams.h"
#include "ui/screens/frames/FrameTools.h"

namespace game {

namespace {

constexpr int kOpenTabs = 2;

}  // namespace

void CharSysUI::OnShow(const engine::Args& param) {
    const int showing = Showing();
    BaseUI::OnShow(param);
    if (!IsStill(showing)) return;
    events_.AddEvent(EventNameDefine::EVENT_PLAYER_INFO_CHANGED,
                     EventConnLuaHandler::To<&CharSysUI::OnPlayerInfoChange>(this));
    if (!param || param->empty()) {
        changePanel(0);
    } else if (IntAt(param, 0) == 1) {
        changePanel(1);
    }
    ShowMoney(PlayerInfoMgr::Instance().mMoney(), PlayerInfoMgr::Instance().mDiamonds());
}

void CharSysUI::OnHide() {
    BaseUI::OnHide();
    mCurBtn = -1;
    events_.HandleEvent(false);
    for (const auto& panel : mPanelList) {
        if (BaseUI* window = WindowOn(panel)) window->Hide();
    }
}

void CharSysUI::OnDestroy() {
    events_.HandleEvent(false);
    BaseUI::OnDestroy();
}

void CharSysUI::changePanel(int index) {
    if (index >= kOpenTabs) return TellNotOpenYet();
    if (index == mCurBtn || index < 0) return;
    mCurBtn = index;
    for (std::size_t i = 0; i < mPanelList.size(); ++i) {
        BaseUI* panel = WindowOn(mPanelList[i]);
        if (panel == nullptr) continue;
        if (i != 0 && std::cmp_not_equal(i, index + 1)) {
            panel->Hide();
        } else if (!panel->IsShow()) {
            panel->Show(nullptr);
        }
        if (mCurBtn != index) return;  // its script has closed the window, or chosen another tab
    }
}

void CharSysUI::ShowMoney(std::int32_t money, std::int32_t diamonds) const {
    ShowAmount(mGoldText.get(), money);
    ShowAmount(mVcoinText.get(), diamonds);
    ShowAmount(mLockVcoinText.get(), diamonds);
}

void CharSysUI::OnPlayerInfoChange(const DataPacket::Pointer& packet) {
    if (packet->GetInt(0) == PlayerInfoMgr::MoneyChanged)
        ShowMoney(packet->GetInt(1), packet->GetInt(2));
}

}  // namespace game
