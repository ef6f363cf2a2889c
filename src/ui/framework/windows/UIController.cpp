#include "ui/framework/windows/UIController.h"

#include <memory>
#include <string_view>
#include <utility>

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/time/DelayAction.h"
#include "core/time/TimeMgr.h"
#include "engine/base/Text.h"
#include "script/queries/Query.h"
#include "ui/framework/windows/BaseUI.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {

namespace {

constexpr const char* kOwner = "UIController";
constexpr std::string_view kTimer = "WaitToKillWindowCountDown|";
constexpr int kEvent = EventNameDefine::EVENT_HANDLE_UI_WINDOW_MESSAGE;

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
    const auto known = mAllControllData_.find(idx);
    if (known != mAllControllData_.end()) {
        if (known->second->BaseUI == &baseui) return HandleUI(idx);
        Forget(idx);  // an earlier window that is being destroyed
    }
    const DataPacket::Pointer answer = Query("GetUIControllerData", idx);
    if (!answer) return;
    const auto type = static_cast<UIPanelActiveType>(answer->GetInt(0));
    auto data = std::make_shared<DataPacket>();
    if (type == UIPanelActiveType::CountDown) {
        data->SetFloat(answer->GetFloat(1)).SetFloat(answer->GetFloat(2));
    }
    AddControllerData(
        std::make_shared<UIControllerData>(UIControllerData{&baseui, type, std::move(data)}));
}

void UIController::AddControllerData(std::shared_ptr<UIControllerData> control) {
    if (!control || !control->BaseUI) return;
    const int idx = control->BaseUI->uiNameIdx();
    mAllControllData_[idx] = std::move(control);
    HandleUI(idx);
}

void UIController::HandleUI(int idx) {
    const auto found = mAllControllData_.find(idx);
    if (found == mAllControllData_.end()) return;
    UIControllerData& control = *found->second;
    if (control.UIType == UIPanelActiveType::CountDown && control.UIData) {
        HandleWaitKill(idx, control);
    }
}

void UIController::HandleWaitKill(int idx, UIControllerData& control) {
    float seconds = control.UIData->GetFloat(0);
    if (!waitToKill_.insert(idx).second) {
        const float longer = control.UIData->GetFloat(1);
        seconds += longer;
        control.UIData = std::make_shared<DataPacket>();
        control.UIData->SetFloat(seconds).SetFloat(longer);
    }
    // The timer that runs, if there is one, takes over the new end.
    TimeMgr::Instance().AddTimeInterval(
        GetUIKillCountDownName(idx),
        TimerStruct::Once(seconds, TimeInterval::To<&UIController::KillCountDownCallBack>(this)));
}

void UIController::KillCountDownCallBack(const std::string& name, float) {
    const auto parts = engine::Split(name, '|');
    const auto idx = parts.size() > 1 ? engine::ParseInt(parts[1]) : std::nullopt;
    const auto found = idx ? mAllControllData_.find(*idx) : mAllControllData_.end();
    if (found == mAllControllData_.end()) return;
    // Only when this timer has ended, so that a window that opens itself again is counted down
    // anew.
    const engine::Handle<BaseUI> window = found->second->BaseUI;
    DelayAction::DelayInvoke(name + "|end", 0, engine::Action::Closure([this, window] {
                                 if (window) SendKillWindowEvent(window->uiNameIdx());
                             }));
}

void UIController::SendKillWindowEvent(int idx) {
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetInt(WindowMessage::kKill).SetInt(idx);
    bus.SendEvent(kEvent);
}

void UIController::OnHandleWindow(const DataPacket::Pointer& packet) {
    if (packet && packet->GetInt(0) == WindowMessage::kDestroyed) OnKillReponse(packet->GetInt(1));
}

void UIController::OnKillReponse(int idx) {
    if (UIMgr::Instance().GetUI(idx) == nullptr) Forget(idx);  // else it was opened anew meanwhile
}

void UIController::Forget(int idx) {
    mAllControllData_.erase(idx);
    if (waitToKill_.erase(idx) > 0) {
        TimeMgr::Instance().RmvTimeInterval(GetUIKillCountDownName(idx));
    }
}

std::string UIController::GetUIKillCountDownName(int idx) {
    return std::string(kTimer) + std::to_string(idx);
}

}  // namespace game
