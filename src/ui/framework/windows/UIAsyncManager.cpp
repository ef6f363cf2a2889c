#include "ui/framework/windows/UIAsyncManager.h"

#include <algorithm>

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {

namespace {

constexpr const char* kOwner = "UIAsyncManager";

}  // namespace

void UIAsyncManager::Init(GameManager&) {
    EventConnLua::Instance().RegistEvent(
        EventNameDefine::EVENT_LOGOUT_GAME, kOwner,
        EventConnLuaHandler::To<&UIAsyncManager::HandleOnLogOut>(this));
}

void UIAsyncManager::Dispose() {
    EventConnLua::Instance().RemoveEvent(
        EventNameDefine::EVENT_LOGOUT_GAME, kOwner,
        EventConnLuaHandler::To<&UIAsyncManager::HandleOnLogOut>(this));
    mPanelInfo_.clear();
}

void UIAsyncManager::AsyncPushUI(AsyncType type, int panelId, int showMode,
                                 const DataPacket::Pointer& data, const engine::Args& param) {
    const bool waitsAlready = std::ranges::any_of(
        mPanelInfo_, [&](const auto& request) { return request->panelId == panelId; });
    if (waitsAlready || type < AsyncType::WaitToBack || type > AsyncType::WaitToSceneType) return;
    auto request = std::make_shared<Request>(Request{type, panelId, showMode, param});
    if (type == AsyncType::WaitInGameUI) {
        request->isDue = true;
        WaitForHud();
    } else {
        request->oriMapId = currentSceneId();
        request->target = data ? data->GetInt(0) : -1;
        mEvent_.AddEvent(EventNameDefine::EVENT_SCENE_LOAD_COMPELTE,
                         EventConnLuaHandler::To<&UIAsyncManager::OnSceneChanged>(this));
    }
    mPanelInfo_.push_back(std::move(request));
}

void UIAsyncManager::Forget(int panelId) {
    std::erase_if(mPanelInfo_, [&](const auto& request) {
        return request->panelId == panelId && request->type == AsyncType::WaitInGameUI;
    });
}

void UIAsyncManager::WaitForHud() {
    mEvent_.AddEvent(EventNameDefine::EVENT_UI_PANEL_STATE_CHANGED,
                     EventConnLuaHandler::To<&UIAsyncManager::OnUILoadComp>(this));
}

void UIAsyncManager::OnUILoadComp(const DataPacket::Pointer& packet) {
    if (!packet || packet->GetInt(0) != UINameEnum::InGameUI || !packet->GetBool(1)) return;
    mEvent_.RemoveEvent(EventNameDefine::EVENT_UI_PANEL_STATE_CHANGED,
                        EventConnLuaHandler::To<&UIAsyncManager::OnUILoadComp>(this));
    ShowDue();
}

void UIAsyncManager::ShowDue() {
    // Windows that open may ask for others, which open in the same go.
    for (;;) {
        const auto due =
            std::ranges::find_if(mPanelInfo_, [](const auto& request) { return request->isDue; });
        if (due == mPanelInfo_.end()) return;
        const std::shared_ptr<Request> request = *due;
        UIMgr::Instance().ShowUIWindow(request->panelId, request->showMode, request->param);
        std::erase(mPanelInfo_, request);
    }
}

bool UIAsyncManager::Judge(Request& request, int scene, int sceneType) {
    switch (request.type) {
        case AsyncType::WaitInGameUI:
            return true;
        case AsyncType::WaitToSceneType:
            request.isDue = request.isDue || sceneType == request.target;
            return true;
        case AsyncType::WaitToBack:
            if (!request.isOnWay && scene != request.target) return false;
            request.isOnWay = true;
            request.isDue = request.isDue || scene == request.oriMapId;
            return true;
    }
    return true;
}

void UIAsyncManager::OnSceneChanged(const DataPacket::Pointer&) {
    const int scene = currentSceneId();
    const int sceneType = currentSceneType();
    std::erase_if(mPanelInfo_,
                  [&](const auto& request) { return !Judge(*request, scene, sceneType); });
    if (std::ranges::none_of(mPanelInfo_, [](const auto& request) { return request->isDue; })) {
        return;
    }
    if (UIMgr::Instance().GetUIStateEx(UINameEnum::InGameUI)) {
        ShowDue();
    } else {
        WaitForHud();
    }
}

void UIAsyncManager::HandleOnLogOut(const DataPacket::Pointer&) { mPanelInfo_.clear(); }

}  // namespace game
