#include "app/Wiring.h"

#include <cstddef>
#include <cstdint>
#include <sstream>
#include <string>
#include <utility>
#include <vector>

#include "app/FirstScene.h"
#include "core/Bindings.h"
#include "core/BuildSettings.h"
#include "core/Doors.h"
#include "core/EventMgr.h"
#include "core/GameManager.h"
#include "core/Main.h"
#include "core/SystemDefine.h"
#include "engine/Bindings.h"
#include "engine/play/PlayScript.h"
#include "engine/scene/SceneObject.h"
#include "net/Bindings.h"
#include "net/NetDoors.h"
#include "net/NetManager.h"
#include "session/Bindings.h"
#include "session/GameMain.h"
#include "session/Global.h"

namespace game {

namespace {

/// Answers for the scripts, whose table of session keys is a setting of the build.
engine::Value SessionKeys(const std::string& query, std::int32_t argument) {
    std::vector<std::string> keys;
    std::istringstream texts(BuildSettings::Get("session_keys"));
    for (std::string key; std::getline(texts, key, ';');) keys.push_back(std::move(key));
    if (query == "GetEncryptKeyCount") return static_cast<std::int32_t>(keys.size());
    return keys.at(static_cast<std::size_t>(argument - 1));
}

std::string Text(std::int32_t id) { return Doors::texts->Get(id); }

}  // namespace

Wiring::Wiring(const Options& options) {
    // What templates, scripts and calls by name can reach.
    engine::DescribeEngine();
    DescribeCore();
    DescribeNet();
    DescribeSession();
    scripts_.ExposeClasses("Core", "UIMgr");

    BuildSettings::Read(options.engine.packageFolder + "/build_settings.txt");
    if (options.profile == Profile::Phone) SystemDefine::SetPhone();

    if (!options.serverFile.empty()) server_ = std::make_unique<LocalServer>(options.serverFile);
    OpenPlayDoors();
    Doors::managers = [] { return std::vector<IManager*>{&EventMgr::Instance()}; };
    NetDoors::getDataForLua = decltype(NetDoors::getDataForLua)::To<&SessionKeys>();
    NetDoors::text = decltype(NetDoors::text)::To<&Text>();

    MakeFirstScene();
    engine::SceneObject& root = Main::Instance().Owner();  // wakes, and the game begins
    root.GetOrAdd<Global>();
    GameManager::Instance().Init();
    // Each frame takes in what the server has sent before the session looks at it.
    root.Add<NetManager>();
    root.Add<GameMain>();
}

void Wiring::OpenPlayDoors() {
    engine::PlayScript::Doors doors;
    doors.lua = [this](const std::string& code) {
        const engine::ValueList results = scripts_.Run(code, "play script");
        return results.empty() ? engine::Value() : results.front();
    };
    if (server_) doors.server = [this](const std::string& order) { return server_->Ask(order); };
    engine::PlayScript::SetDoors(std::move(doors));
}

}  // namespace game
