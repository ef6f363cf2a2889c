#include "ui/framework/windows/OverloadedLua.h"

#include <string>
#include <utility>
#include <vector>

#include "core/config/AppConst.h"
#include "core/config/SystemDefine.h"
#include "core/util/Debuger.h"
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
    Debuger::Log("<color=#07DD07FF>开始重载Lua脚本</color>");
    LuaComponent::LuaGC();
    ForgetPackage();
    OverloaderLogic();
    OverloaderUI();
    LuaComponent::LuaGC();
    Debuger::Log("<color=#07DD07FF>完成重载</color>");
}

void OverloadedLua::OverloaderLogic() {
    LuaComponent::CallGlobalLuaFunction("overloaded", {});
    LuaComponent::LuaGC();
}

void OverloadedLua::OverloaderUI() {
    std::vector<engine::Handle<BaseUI>> shown;
    std::vector<engine::Handle<BaseUI>> hidden;
    for (BaseUI* window : UIMgr::Instance().GetAllUIs()) {
        // The HUD comes back when the last window closes, so it has to be there.
        const bool isNeeded = window->IsShow() || window->uiNameIdx() == UINameEnum::InGameUI;
        (isNeeded ? shown : hidden).emplace_back(window);
    }
    for (const auto& window : hidden) {
        if (window) engine::DestroyNow(&window->Owner());
    }
    for (const auto& window : shown) {
        if (window) ReloadTargetUI(window->uiNameIdx());
    }
}

void OverloadedLua::ReloadTargetUI(int uiname) {
    UIMgr& windows = UIMgr::Instance();
    const engine::Handle<BaseUI> window = windows.GetUI(uiname);
    if (!window) return;
    const engine::Args param = GetParams(&window->Owner());
    const int mode = window->mCurPanelShowMode;
    if (window->IsShow()) windows.PopUIEx(uiname);
    if (window) engine::DestroyNow(&window->Owner());
    windows.PushUIEx(uiname, mode, param);
}

}  // namespace game
