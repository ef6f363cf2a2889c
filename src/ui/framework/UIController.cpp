#include "ui/framework/UIController.h"

#include <memory>
#include <string_view>

#include "core/EventConnLua.h"
#include "core/EventNameDefine.h"
#include "core/TimeMgr.h"
#include "engine/base/Text.h"
#include "script/GameDataLoad.h"
#include "ui/framework/BaseUI.h"

namespace game {

namespace {

constexpr const char* kOwner = "UIController";
constexpr std::string_view kTimer = "WaitToKillWindowCountDown|";
constexpr int kEvent = EventNameDefine::EVENT_HANDLE_UI_WINDOW_MESSAGE;

// What the event asks for, or tells.
constexpr int kKill = 0;
constexpr int kDestroyed = 1;

}  // namespace

void UIController::Init(GameManager&) {
    EventConnLua::Instance().RegistEvent(
        kEvent, kOwner, EventConnLuaHandler::To<&UIController::OnHandleWindow>(this));
}

void UIController::Dispose() {
    EventConnLua::Instance().RemoveEvent(
        kEvent, kOwner, EventConnLuaHandler::To<&UIController::OnHandleWindow>(this));
}

void UIController::SetControllerData(BaseUI& baseui) {
    const int idx = baseui.uiNameIdx();
    if (!mAllControllData_.contains(idx)) {
        GameDataLoad::Data()->SetInt(idx);
        const DataPacket::Pointer answer =
            GameDataLoad::Instance().GetDataForLua("GetUIControllerData");
        if (!answer) return;
        mAllControllData_[idx] = {static_cast<UIPanelActiveType>(answer->GetInt(0)),
                                  answer->GetFloat(1), answer->GetFloat(2)};
    }
    HandleUI(idx);
}

void UIController::HandleUI(int idx) {
    const auto found = mAllControllData_.find(idx);
    if (found == mAllControllData_.end()) return;
    Control& control = found->second;
    if (control.type != UIPanelActiveType::CountDown) return;
    if (control.isRunning) control.seconds += control.longer;
    control.isRunning = true;
    constexpr float kNoPeriod = -1;
    // The timer that runs, if there is one, takes over the new end.
    TimeMgr::Instance().AddTimeInterval(
        GetUIKillCountDownName(idx),
        std::make_shared<TimerStruct>(control.seconds, false,
                                      TimeInterval::To<&UIController::KillCountDownCallBack>(this),
                                      kNoPeriod));
}

void UIController::KillCountDownCallBack(const std::string& name, float) {
    const auto parts = engine::Split(name, '|');
    const auto idx = parts.size() > 1 ? engine::ParseInt(parts[1]) : std::nullopt;
    if (idx) SendKillWindowEvent(*idx);
}

void UIController::SendKillWindowEvent(int idx) {
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetInt(kKill).SetInt(idx);
    bus.SendEvent(kEvent);
}

void UIController::OnHandleWindow(const DataPacket::Pointer& packet) {
    if (packet && packet->GetInt(0) == kDestroyed) OnKillReponse(packet->GetInt(1));
}

void UIController::OnKillReponse(int idx) {
    const auto control = mAllControllData_.extract(idx);
    if (control && control.mapped().isRunning) {
        TimeMgr::Instance().RmvTimeInterval(GetUIKillCountDownName(idx));
    }
}

std::string UIController::GetUIKillCountDownName(int idx) {
    return std::string(kTimer) + std::to_string(idx);
}

}  // namespace game
