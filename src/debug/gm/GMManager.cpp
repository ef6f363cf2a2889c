#include "debug/gm/GMManager.h"

#include "debug/gm/GMOperateTool.h"
#include "engine/system/Input.h"
#include "engine/ui/controls/InputField.h"
#include "net/messages/MessageFields.h"
#include "net/messages/TestMessages.h"
#include "session/GameMain.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {

using engine::Input;

bool IsCtrlHeld() { return Input::KeyHeld("Left Ctrl") || Input::KeyHeld("Right Ctrl"); }
bool IsTyping() {
    return dynamic_cast<engine::InputField*>(engine::Control::Selected()) != nullptr;
}

bool IsEntered() { return Input::KeyDown("Return"); }

void GMManager::SendGM(const std::string& cmd) const { Send(MsgGMCommand{.cmd = cmd}); }

void GMManager::CheckUIState() const {
    UIMgr::Instance().PushUIEx("GMPanel", UIWindowShowMode::HideOther);
}

bool GMManager::CheckOperateCD() const { return GMOperateTool::StartCooldown(scaleTime); }

void GMManager::OnUpdate() {
    if (IsCtrlHeld() && Input::KeyDown("Return")) return;
    const bool isChord = Input::KeyHeld("Right Ctrl");
    if (isChord && Input::KeyHeld("Y")) {
        if (!CheckOperateCD()) return;
        const bool isOn = FlipMode();
        if (GameMain* session = GameMain::Instance()) session->FreeChange = isOn;
        GMOperateTool::ActivePanelGMOrder(/*isShow=*/!isOn);
    } else if (isChord && Input::KeyHeld("F")) {
        if (CheckOperateCD()) GMOperateTool::HideFpsTip(/*isShow=*/!FlipMode());
    } else if (t == 1 && !IsTyping()) {
        HandleWindowKeys();
    }
}

void GMManager::HandleWindowKeys() const {
    const UIMgr& windows = UIMgr::Instance();
    if (windows.GetUIStateEx(UINameEnum::CreateCharacter) ||
        windows.GetUIStateEx(UINameEnum::CharacterSelect)) {
        GMOperateTool::HandleCharacterPanel();
    } else if (windows.GetUIStateEx(UINameEnum::InGameUI)) {
        if (Input::KeyHeld("P")) {
            GMOperateTool::HandleExChangePet();
        } else if (Input::KeyHeld("H")) {
            GMOperateTool::HandleExChangeHorse();
        } else if (Input::KeyHeld("K")) {
            if (CheckOperateCD()) GMOperateTool::HandleKillAll();
        } else if (Input::KeyHeld("J")) {
            GMOperateTool::HandleSkillUse();
        }
    } else if (GMOperateTool::IsOperatePanelAlive()) {
        GMOperateTool::HandleNvShenPanel();
    }
}

}  // namespace game
