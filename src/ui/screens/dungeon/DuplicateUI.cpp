#include "ui/screens/dungeon/DuplicateUI.h"

#include <utility>

#include "core/events/EventNameDefine.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/ui/Image.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"
#include "ui/framework/windows/WindowParams.h"
#include "ui/screens/frames/FrameTools.h"

namespace game {

namespace {

constexpr int kClosedTab = 2;

}  // namespace

void DuplicateUI::OnShow(const engine::Args& param) {
    const int showing = Showing();
    BaseUI::OnShow(param);
    if (!IsStill(showing)) return;
    events_.AddEvent(EventNameDefine::EVENT_PLAYER_INFO_CHANGED,
                     EventConnLuaHandler::To<&DuplicateUI::OnPlayerInfoChange>(this));
    const PlayerInfoMgr& player = PlayerInfoMgr::Instance();
    ShowAmount(mGoldText.get(), player.mMoney());
    ShowAmount(mVcoinText.get(), player.mDiamonds());
    ShowAmount(mLockcoinText.get(), player.mBindDiamonds());
    changePanel(IntAt(param, 0), param && !param->empty() ? param : nullptr);
}

void DuplicateUI::OnHide() {
    BaseUI::OnHide();
    events_.HandleEvent(false);
    mCurBtn = -1;
    for (const auto& panel : mPanelList) {
        if (BaseUI* window = WindowOn(panel)) window->Hide();
    }
}

void DuplicateUI::OnDestroy() {
    events_.HandleEvent(false);
    BaseUI::OnDestroy();
}

void DuplicateUI::pressCloseMenuBtn() { UIMgr::Instance().PopUIEx(UINameEnum::DuplicateWindowUI); }

void DuplicateUI::changePanel(int index, const engine::Args& param) {
    if (index == mCurBtn || index < 0 || index > kClosedTab) return;
    if (index == kClosedTab) return TellNotOpenYet();
    mCurBtn = index;
    for (std::size_t i = 0; i < mPanelList.size(); ++i) {
        BaseUI* panel = WindowOn(mPanelList[i]);
        if (panel == nullptr) continue;
        std::cmp_equal(i, index) && !panel->IsShow() ? panel->Show(param) : panel->Hide();
        if (mCurBtn != index) return;  // its script has closed the window, or chosen another tab
    }
    MarkTabs();
}

void DuplicateUI::MarkTabs() const {
    for (std::size_t i = 0; i < mBtnList.size(); ++i) {
        const engine::SceneObject* button = mBtnList[i].get();
        if (button == nullptr) continue;
        const bool isChosen = std::cmp_equal(i, mCurBtn);
        const float size = isChosen ? 1 : 0.9f;
        const float light = isChosen ? 1 : 0.7f;
        button->GetTransform().SetLocalScale({size, size, 0});
        if (auto* image = button->Get<engine::Image>()) image->SetColor({light, light, light, 1});
        if (auto* label = button->GetInChildren<engine::Label>())
            label->SetColor({light, light, light, 1});
        if (!isChosen) button->GetTransform().SetSiblingIndex(i);
    }
}

void DuplicateUI::OnPlayerInfoChange(const DataPacket::Pointer& packet) {
    if (packet->GetInt(0) != PlayerInfoMgr::DungeonMoney) return;
    ShowAmount(mGoldText.get(), packet->GetInt(1));
    ShowAmount(mVcoinText.get(), packet->GetInt(2));
}

}  // namespace game
