#include "debug/gm/GMOperateTool.h"

#include <cstdint>

#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/time/TimeMgr.h"
#include "data/player/PlayerInfoMgr.h"
#include "debug/gm/GMManager.h"
#include "engine/system/Input.h"
#include "engine/tween/Tweens.h"
#include "net/messages/MessageFields.h"
#include "net/messages/PlayerMessages.h"
#include "script/queries/FuncIDMgr.h"
#include "script/queries/Query.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

namespace {

using engine::Input;
using Event = EventNameDefine;

constexpr const char* kCooldownTimer = "ScreenKeyCD";
constexpr float kSkillCooldownSeconds = 0.1f;
constexpr int kTransformEffect = 26;
constexpr int kNoDigit = -1;

template <class... A>
void SendEvent(int event, A... values) {
    EventConnLua& bus = EventConnLua::Instance();
    [[maybe_unused]] const DataPacket::Pointer packet = bus.PopDataPacket();
    (detail::AddCell(*packet, values), ...);
    bus.SendEvent(event);
}

/// The arrows turn the model; plus and minus change how fast. False when none of them is held.
bool HandleRotationKeys() {
    int& step = GMOperateTool::rotSpe;
    if (Input::KeyHeld("Left")) {
        SendEvent(Event::EVENT_KEY_BOARD_ROT_ROLE, step);
    } else if (Input::KeyHeld("Right")) {
        SendEvent(Event::EVENT_KEY_BOARD_ROT_ROLE, -step);
    } else if (Input::KeyHeld("Keypad +")) {
        ++step;
    } else if (Input::KeyHeld("Keypad -")) {
        --step;
    } else {
        return false;
    }
    return true;
}

void HandleRoleDigits(int highest) {
    const int digit = GMOperateTool::CheckClickNum(/*checkBoard=*/true);
    if (digit != kNoDigit && digit <= highest) SendEvent(Event::EVENT_KEY_BOARD_CHANGE_ROLE, digit);
}

/// A digit of the top row is the model's number; the keypad reaches the higher ones.
void RequestModel(const char* function, int (*keypadModel)(int digit)) {
    int model = GMOperateTool::CheckClickNum(/*checkBoard=*/true);
    if (model == kNoDigit) {
        const int digit = GMOperateTool::CheckClickNum(/*checkBoard=*/false);
        if (digit == kNoDigit) return;
        model = keypadModel(digit);
    }
    GMOperateTool::SendMsgByFuncid(function, model, 0);
}

}  // namespace

void GMOperateTool::ActivePanelGMOrder(bool isShow) {
    if (IsOperatePanelAlive()) return SendEvent(Event::EVENT_GM_ORDER_TO_PANEL, isShow);
    UIRootManager& root = UIRootManager::Instance();
    for (const auto* layer : {&root.FirstUI(), &root.SecondUI(), &root.PopWindowUI()}) {
        engine::ScaleTo(layer->GetTransform(), engine::Vector3(isShow ? 1 : 0), scaleTime);
    }
    root.SetTitlesCovered(!isShow);  // also on the next map
    for (auto* part : {&root.UIEffectMgr(), &root.fps()}) part->SetActive(isShow);
}

void GMOperateTool::HideFpsTip(bool isShow) {
    UIRootManager::Instance().fps().SetActive(isShow);
    SendEvent(Event::EVENT_KEY_BOARD_CHANGE_TESTINFO, isShow);
}

bool GMOperateTool::IsOperatePanelAlive() {
    return UIMgr::Instance().GetUIStateEx(UINameEnum::NvShenRisePanel);
}

void GMOperateTool::HandleCharacterPanel() {
    if (HandleRotationKeys()) return;
    if (UIMgr::Instance().GetUIStateEx(UINameEnum::CreateCharacter)) HandleRoleDigits(3);
}

void GMOperateTool::HandleNvShenPanel() {
    if (HandleRotationKeys()) return;
    if (Input::KeyHeld("N") && Input::KeyHeld("L")) {
        if (StartCooldown(scaleTime)) SendEvent(Event::EVENT_GM_ORDER_TO_PANEL);
    } else if (Input::KeyHeld("Keypad 9")) {
        for (const char* command : {"ai 43000 100", "ai 43001 10", "ai 43002 10", "ai 43003 10",
                                    "ai 43004 10", "ai 43005 10", "osj"}) {
            GMManager::Instance().SendGM(command);
        }
    } else {
        HandleRoleDigits(6);
    }
}

void GMOperateTool::HandleExChangePet() {
    RequestModel("FuncProp.PET_changeModel", [](int digit) { return digit + 9; });
}

void GMOperateTool::HandleExChangeHorse() {
    RequestModel("FuncProp.HorseSetModel", [](int digit) { return digit == 1 ? 10 : digit + 31; });
}

void GMOperateTool::HandleKillAll() { GMManager::Instance().SendGM("ks"); }

void GMOperateTool::HandleSkillUse() {
    if (!StartCooldown(kSkillCooldownSeconds)) return;
    const bool isTransformed = PlayerInfoMgr::Instance().hasEffectBuff(kTransformEffect);
    int slot = CheckClickNum(/*checkBoard=*/true);
    if (slot == kNoDigit) {
        slot = 0;
    } else if (!isTransformed) {
        slot = slot == 1 ? 8 : slot - 1;
    }
    SendEvent(Event::EVENT_GM_ORDER_TO_PANEL, isTransformed ? 1 : 0, slot);
}

int GMOperateTool::CheckClickNum(bool checkBoard) {
    std::string key = checkBoard ? "1" : "Keypad 1";
    for (int digit = 1; digit <= 9; ++digit, ++key.back()) {
        if (Input::KeyHeld(key)) return digit;
    }
    return kNoDigit;
}

void GMOperateTool::SendMsgByFuncid(const std::string& funcid, int datax, int datay) {
    Send(MsgFuncDataOperatorRequest{
        .funcid = FuncIDMgr::Instance().GetFuncID(funcid), .datax = datax, .datay = datay});
}

bool GMOperateTool::StartCooldown(float seconds) {
    TimeMgr& timers = TimeMgr::Instance();
    if (timers.CheckHasTimeInterval(kCooldownTimer)) return false;
    timers.AddTimeInterval(kCooldownTimer, TimerStruct::Once(seconds, {}));
    return true;
}

}  // namespace game
