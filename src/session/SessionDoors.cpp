#include "session/SessionDoors.h"

#include "engine/Engine.h"
#include "session/GameMain.h"

namespace game {

void Platform::SwitchAccount() {
    if (GameMain* session = GameMain::Instance()) session->OnAccoutSwitch();
}

void Platform::AskToExit() {
    if (GameMain* session = GameMain::Instance()) session->ExitPopPanel();
}

void Platform::Exit() { engine::Engine::Quit(); }

}  // namespace game
