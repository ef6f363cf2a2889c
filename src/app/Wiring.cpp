#include "app/Wiring.h"

#include <string>

#include "app/FirstScene.h"
#include "core/Bindings.h"
#include "core/BuildSettings.h"
#include "core/Main.h"
#include "core/SystemDefine.h"
#include "engine/Bindings.h"
#include "engine/play/PlayScript.h"
#include "engine/scene/SceneObject.h"
#include "net/Bindings.h"
#include "net/NetManager.h"

namespace game {

Wiring::Wiring(const Options& options) {
    // What templates, scripts and calls by name can reach.
    engine::DescribeEngine();
    DescribeCore();
    DescribeNet();
    scripts_.ExposeClasses("Core", "UIMgr");

    BuildSettings::Read(options.engine.packageFolder + "/build_settings.txt");
    if (options.profile == Profile::Phone) SystemDefine::SetPhone();

    if (!options.serverFile.empty()) server_ = std::make_unique<LocalServer>(options.serverFile);
    OpenPlayDoors();

    MakeFirstScene();
    Main& main = Main::Instance();  // wakes on "GameMain", and the game begins
    main.Owner().Add<NetManager>();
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
