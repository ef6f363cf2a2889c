#include "ui/framework/windows/OverloadedLua.h"

#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "core/config/AppConst.h"
#include "core/config/SystemDefine.h"
#include "core/frame/GameStateMgr.h"
#include "engine/base/Log.h"
#include "engine/system/Input.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "script/lua/LuaComponent.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {

namespace {

using Window = engine::Handle<engine::SceneObject>;

/// Scripts keep the bundles of their folders open, and closed ones leave their texts in the cache.
void ForgetPackage() {
    HotFixFileTableManager& tables = HotFixFileTableManager::Instance();
    tables.Reload();
    if (!tables.LocalInfo()) return;
    for (const HotFixFileTableInfo::Bundle& bundle : tables.LocalInfo()->Bundles()) {
        if (bundle.path.starts_with(AppConst::LuaDir)) {
            ResLoadDataManager::Instance().Unload(BundlePath(bundle.path), /*unloadRelyRes=*/true);
        }
    }
}

}  // namespace

void OverloadedLua::AddParam(const engine::SceneObject* go, engine::Args param) {
    if (go == nullptr) return;
    // Windows that went without a word leave their entries behind.
    std::erase_if(dicAllShowParam_, [](const auto& entry) { return !Window::FromId(entry.first); });
    dicAllShowParam_[Window(go).id()] = std::move(param);
}

void OverloadedLua::RemoveParam(const engine::SceneObject* go) {
    dicAllShowParam_.erase(Window(go).id());
}

engine::Args OverloadedLua::GetParams(const engine::SceneObject* go) const {
    const auto found = dicAllShowParam_.find(Window(go).id());
    return found != dicAllShowParam_.end() ? found->second : nullptr;
}

void OverloadedLua::OnUpdate() {
    if (SystemDefine::isDeveloper && engine::Input::KeyDown("F5")) Overloader();
}

void OverloadedLua::Overloader() {
    engine::Log::ForgetErrors();
    LuaComponent::LuaGC();
    ForgetPackage();
    OverloaderLogic();
    OverloaderUI();
    LuaComponent::LuaGC();
}

void OverloadedLua::OverloaderLogic() {
    LuaComponent::CallGlobalLuaFunction("overloaded", {});
    LuaComponent::LuaGC();
}

void OverloadedLua::OverloaderUI() {
    UIMgr& windows = UIMgr::Instance();
    // What comes back when others close has to be there, and the HUD comes back last of all.
    std::vector<BaseUI*> order = windows.CoveredWindows();
    if (BaseUI* hud = windows.GetUI(UINameEnum::InGameUI)) {
        std::erase(order, hud);
        order.insert(order.begin(), hud);
    }
    std::vector<engine::Handle<BaseUI>> hidden;
    for (BaseUI* window : windows.GetAllUIs()) {
        if (std::ranges::find(order, window) != order.end()) continue;
        if (window->IsShow()) {
            order.push_back(window);
        } else {
            hidden.emplace_back(window);
        }
    }
    // One that opens anew may open others, with parameters of its own.
    std::vector<Opened> opened;
    for (BaseUI* window : order) opened.push_back(AsOpened(*window));
    for (const auto& window : hidden) {
        if (window) engine::DestroyNow(&window->Owner());
    }
    std::vector<Opened> missing;
    const auto reopen = [&](const Opened& window) {
        Reopen(window);
        if (windows.GetUI(window.index) == nullptr) missing.push_back(window);
    };
    for (const Opened& each : opened) {
        if (each.window) reopen(each);
    }
    const GameState state = GameStateMgr::getState();
    if (missingIn_ != state) missing_.clear();
    missingIn_ = state;
    for (const Opened& each : std::exchange(missing_, {})) {
        if (windows.GetUI(each.index) == nullptr) reopen(each);
    }
    missing_ = std::move(missing);
}

void OverloadedLua::ReloadTargetUI(int uiname) {
    if (BaseUI* window = UIMgr::Instance().GetUI(uiname)) Reopen(AsOpened(*window));
}

OverloadedLua::Opened OverloadedLua::AsOpened(BaseUI& window) const {
    const int index = window.uiNameIdx();
    const engine::Args param = GetParams(&window.Owner());
    return {&window, index, window.mCurPanelShowMode,
            param ? param : UIMgr::Instance().LastParameters(index)};
}

void OverloadedLua::Reopen(const Opened& opened) {
    UIMgr& windows = UIMgr::Instance();
    if (opened.window && opened.window->IsShow()) windows.PopUIEx(opened.index);
    if (opened.window) engine::DestroyNow(&opened.window->Owner());
    windows.PushUIEx(opened.index, opened.mode, opened.param);
}

}  // namespace game
