#include "app/StartWiring.h"

#include <memory>
#include <string>

#include "app/OpenDoor.h"
#include "audio/SoundManager.h"
#include "core/Doors.h"
#include "core/frame/Main.h"
#include "core/time/TimersManager.h"
#include "engine/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/system/Preferences.h"
#include "resource/ResourceDoors.h"
#include "update/StartupDoors.h"
#include "update/chain/Startup.h"
#include "update/chain/StartupProgressPanel.h"

namespace game {

namespace {

/// While the game starts no character is there yet, so the settings of this device hold for all.
class DeviceSettings : public StartupSettings {
public:
    bool Has(int number, bool /*ofPlayer*/) const override {
        return engine::Preferences::Has(KeyOf(number));
    }
    int Get(int number, bool /*ofPlayer*/) const override {
        return engine::Preferences::GetInt(KeyOf(number));
    }
    void Set(int number, const std::string& value) override {
        engine::Preferences::SetString(KeyOf(number), value);
    }
    void ConfigMaxFps(int framesPerSecond) override {
        engine::Engine::SetFrameLimit(framesPerSecond);
    }

private:
    static std::string KeyOf(int number) { return "SystemSetting_" + std::to_string(number); }
};

/// The first sound of all, so the player's settings have to be known.
void StartMusic(const std::string& path) {
    SoundManager::Instance().Init();
    SoundManager::Instance().AddBgm(path);
}

void ShowStartPanel(bool isShown) {
    if (isShown) {
        StartupProgressPanel::ShowWnd(eStartupPanelType::EnvironmentConfig);
    } else {
        StartupProgressPanel::DestroyWnd();
    }
}

void AddTimers() { Main::Instance().Owner().GetOrAdd<TimersManager>(); }

}  // namespace

void OpenStartDoors() {
    Doors::startUp = engine::Action::To<&Startup::Start>(&Startup::Instance());
    StartupDoors::settings = std::make_unique<DeviceSettings>();
    OpenDoor<&StartMusic>(StartupDoors::music);
    OpenDoor<&AddTimers>(ResourceDoors::scriptInit[5]);
    OpenDoor<&ShowStartPanel>(ResourceDoors::startPanel);
}

}  // namespace game
