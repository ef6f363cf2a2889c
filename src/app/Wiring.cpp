#include "app/Wiring.h"

#include <string>
#include <utility>
#include <vector>

#include "app/Classes.h"
#include "app/FirstScene.h"
#include "app/OpenDoor.h"
#include "app/PlatformWiring.h"
#include "app/ScreenWiring.h"
#include "app/ScriptWiring.h"
#include "app/StartWiring.h"
#include "app/WindowWiring.h"
#include "audio/SoundDoors.h"
#include "audio/SoundManager.h"
#include "control/input/FullScreenOption.h"
#include "core/Doors.h"
#include "core/config/BuildSettings.h"
#include "core/config/SystemDefine.h"
#include "core/events/EventMgr.h"
#include "core/frame/GameManager.h"
#include "core/frame/Main.h"
#include "core/time/DelayedTaskMgr.h"
#include "engine/play/PlayScript.h"
#include "engine/scene/SceneObject.h"
#include "net/socket/NetManager.h"
#include "render/effects/EffectMgr.h"
#include "render/effects/EffectWatcher.h"
#include "resource/ResourceDoors.h"
#include "script/lua/GlobalManager.h"
#include "script/lua/LuaComponent.h"
#include "script/queries/GameDataLoad.h"
#include "session/GameMain.h"
#include "session/Global.h"
#include "session/SessionDoors.h"
#include "ui/framework/windows/UIAsyncManager.h"
#include "ui/framework/windows/UIController.h"
#include "ui/framework/windows/UIServer.h"
#include "update/repair/RepairClientManager.h"

namespace game {

namespace {

void AddEffects() {
    Main::Instance().Owner().Add<EffectMgr>();
    DelayedTaskMgr::Instance().Init();
}

void AddSession() {
    engine::SceneObject& root = Main::Instance().Owner();
    // Each frame takes in what the server has sent before the session looks at it.
    root.Add<NetManager>();
    root.Add<GameMain>();
}

/// Asks the data module of the scripts.
DataPacket::Pointer AskForSound(const std::string& query, const SoundDoors::Fill& fill) {
    fill(*GameDataLoad::Data());
    return GameDataLoad::Instance().GetDataForLua(query);
}

/// What the session reaches of the game.
class GameSurroundings : public Surroundings {
public:
    void UnloadSounds() override { SoundManager::Instance().UnloadRuntimeClips(); }
    void MuteScene(bool isMuted) override { SoundManager::Instance().ForceMuteSceneSound(isMuted); }
};

}  // namespace

Wiring::Wiring(const Options& options) {
    DescribeClasses();

    BuildSettings::Read(options.engine.packageFolder + "/build_settings.txt");
    if (options.profile == Profile::Phone) SystemDefine::SetPhone();
    if (options.repair) RepairClientManager::Instance().Force();
    SystemDefine::isDeveloper = options.developer;

    if (!options.serverFile.empty()) server_ = std::make_unique<LocalServer>(options.serverFile);
    OpenPlayDoors();
    Doors::managers = [] {
        return std::vector<IManager*>{&EventMgr::Instance(), &UIController::Instance(),
                                      &GlobalManager::Instance(), &UIAsyncManager::Instance()};
    };
    OpenScriptDoors();
    OpenDoor<&AskForSound>(SoundDoors::scriptData);
    SessionDoors::surroundings = std::make_unique<GameSurroundings>();
    OpenPlatformDoors(options);
    OpenStartDoors();
    OpenScreenDoors();

    MakeFirstScene();
    OpenWindowDoors();
    engine::SceneObject& root = Main::Instance().Owner();  // wakes, and the game begins
    root.GetOrAdd<Global>();
    root.Add<FullScreenOption>();
    root.Add<UIServer>();
    GameManager::Instance().Init();
    // The session begins by loading things, so it comes only when the scripts and tables are there.
    OpenDoor<&AddSession>(ResourceDoors::scriptInit[1]);
    OpenDoor<&AddEffects>(ResourceDoors::scriptInit[4]);
    OpenDoor<&EffectWatcher::Restart>(ResourceDoors::restartEffect);
}

void Wiring::OpenPlayDoors() {
    engine::PlayScript::Doors doors;
    doors.lua = [](const std::string& code) {
        const engine::ValueList results = LuaComponent::luaEnv().Run(code, "play script");
        return results.empty() ? engine::Value() : results.front();
    };
    if (server_) doors.server = [this](const std::string& order) { return server_->Ask(order); };
    engine::PlayScript::SetDoors(std::move(doors));
}

}  // namespace game
