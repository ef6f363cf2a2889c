#include "app/StartWiring.h"

#include "core/Doors.h"
#include "core/Main.h"
#include "core/TimersManager.h"
#include "engine/scene/SceneObject.h"
#include "resource/ResourceDoors.h"
#include "update/chain/Startup.h"
#include "update/chain/StartupProgressPanel.h"

namespace game {

namespace {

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
    ResourceDoors::scriptInit[5] = engine::Action::To<&AddTimers>();
    ResourceDoors::startPanel = decltype(ResourceDoors::startPanel)::To<&ShowStartPanel>();
}

}  // namespace game
