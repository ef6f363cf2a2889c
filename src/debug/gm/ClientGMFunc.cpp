#include "debug/gm/ClientGMFunc.h"

#include <cmath>
#include <cstddef>
#include <memory>

#include "actor/bridge/ExtFacade.h"
#include "actor/registry/GhostMgr.h"
#include "audio/SoundManager.h"
#include "control/movement/MovementFacade.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "script/mediators/InGameUIIconManager.h"
#include "ui/framework/windows/UIMgr.h"
#include "world/map/ClientAndServerCoordinateConverter.h"

namespace game {

namespace {

using Words = ClientGMFunc::Words;

std::string_view WordAt(const Words& words, std::size_t index) {
    return index < words.size() ? words[index] : std::string_view();
}

void OpenMap(const Words&) {
    UIMgr::Instance().PushUIEx(UINameEnum::MapWindowUI, UIWindowShowMode::HideOther);
}

void ToggleShop(const Words&) {
    UIMgr& windows = UIMgr::Instance();
    if (windows.GetUIStateEx(UINameEnum::ShopWindowUI)) {
        return windows.PopUIEx(UINameEnum::ShopWindowUI);
    }
    windows.PushUIEx(UINameEnum::ShopWindowUI, UIWindowShowMode::HideOther);
}

void OpenWindow(const Words& words) {
    std::string& name = ClientGMFunc::uiWindowName;
    if (!WordAt(words, 1).empty()) name = words[1];
    if (!name.empty()) UIMgr::Instance().PushUIEx(name, UIWindowShowMode::HideOther);
}

void WalkTo(const Words& words) {
    const auto x = engine::ParseFloat(WordAt(words, 1));
    const auto y = engine::ParseFloat(WordAt(words, 2));
    Ghost* player = GhostMgr::Instance().Player();
    if (!x || !y || !std::isfinite(*x + *y) || player == nullptr) return;
    bool hasGround = false;
    MovementFacade::StartAutoMoveTo(
        player, ClientAndServerCoordinateConverter::ServerToClient({*x, *y}, hasGround));
}

void AskIconPosition(const Words& words) {
    if (words.size() > 1) InGameUIIconManager::GetItemPosByName(std::string(words[1]));
}

void ShowSkillNames(const Words& words) {
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetBool(WordAt(words, 1) == "1");
    bus.SendEvent(EventNameDefine::EVENT_CHANGE_SKILL_NAME_STATE);
}

void SetSoundPaths(const Words& words) {
    if (const auto type = engine::ParseInt(WordAt(words, 1))) {
        SoundManager::Instance().SoundPathType = *type;
    }
}

}  // namespace

void ClientGMFunc::Init() {
    if (!commands_.empty()) return;
    commands_ = {{"openmap", &OpenMap},       {"shop", &ToggleShop},
                 {"open", &OpenWindow},       {"go", &WalkTo},
                 {"gip", &AskIconPosition},   {"sn", &ShowSkillNames},
                 {"setsound", &SetSoundPaths}};
}

void ClientGMFunc::CallFunc(Words words) {
    Init();
    if (words.empty()) return;
    const std::string_view name = words.front().substr(words.front().empty() ? 0 : 1);
    if (const auto command = commands_.find(name); command != commands_.end()) {
        command->second(words);
    }
    words.front() = name;
    CallScripts(words);
}

void ClientGMFunc::CallScripts(const Words& words) {
    ExtFacade::Instance().OnClientGmFunc(
        std::make_shared<engine::ValueList>(words.begin(), words.end()));
}

}  // namespace game
