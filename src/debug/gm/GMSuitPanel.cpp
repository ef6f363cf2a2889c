#include "debug/gm/GMSuitPanel.h"

#include <fmt/format.h>

#include <cstddef>
#include <iterator>
#include <utility>

#include "core/time/DelayAction.h"
#include "data/player/PlayerInfoMgr.h"
#include "debug/gm/GMManager.h"
#include "debug/gm/GMOperateTool.h"
#include "net/messages/Records.h"
#include "script/queries/Query.h"
#include "ui/framework/pointer/ActivityButton.h"

namespace game {

namespace {

using engine::Action;
using Self = GMSuitPanel;

constexpr float kKitSeconds = 3;
constexpr int kMountLevel = 20;
constexpr const char* kRoleTimer = "makeroleinterval";
constexpr const char* kConfirmTimer = "sureokeinterval";
constexpr const char* kScriptsTimer = "waitAddpoint";

void SendAll(std::initializer_list<const char*> commands) {
    for (const char* command : commands) GMManager::Instance().SendGM(command);
}

void UnlockMounts() {
    for (const int mount : {33, 34}) Self::SendMsgByFuncid("FuncProp.PayingMountUnlock", mount, 0);
}

void ConfirmRole() { SendAll({"oke 90"}); }

void LetScriptsMakeRole() {
    Query("MakeRole");
    DelayAction::DelayInvoke(kConfirmTimer, 3, Action::To<&ConfirmRole>());
}

}  // namespace

void GMSuitPanel::OnCreated() {
    const std::pair<engine::Handle<engine::SceneObject>, Action> buttons[] = {
        {horse, Action::To<&Self::OnClickHorse>(this)},
        {pet, Action::To<&Self::OnClickPet>(this)},
        {treasure, Action::To<&Self::OnClickTreasure>(this)},
        {wingmat, Action::To<&Self::OnClickWingMat>(this)},
        {wing_zhanshi, Action::To<&Self::OnClickWing_Zhanshi>(this)},
        {wing_fashi, Action::To<&Self::OnClickWing_Fashi>(this)},
        {wing_cike, Action::To<&Self::OnClickWing_Cike>(this)},
        {suit_zhanshi, Action::To<&Self::OnClickSuit_Zhanshi>(this)},
        {suit_fashi, Action::To<&Self::OnClickSuit_Fashi>(this)},
        {suit_cike, Action::To<&Self::OnClickSuit_Cike>(this)},
        {make_role, Action::To<&Self::OnClickMakeRole>(this)},
        {get_soul, Action::To<&Self::OnClickGetSoul>(this)},
        {open_horse, Action::To<&Self::OnClickOpenHorse>(this)},
        {open_pet, Action::To<&Self::OnClickOpenPet>(this)},
        {get_godmonster, Action::To<&Self::OnClickGodMonster>(this)}};
    for (const auto& [button, action] : buttons) {
        if (button) ActivityButton::Get(*button).SetAction(action);
    }
}

void GMSuitPanel::OnHide() {
    isClick = false;
    Tell("好请继续你的操作");
}

void GMSuitPanel::Tell(const char* text) const {
    if (tips) tips->SetContent(text);
}

void GMSuitPanel::SendKit(std::initializer_list<ItemRange> items, int count) {
    if (std::exchange(isClick, true)) return Tell("点慢点兄弟。。东西挺多的");
    for (const ItemRange& range : items) {
        for (int id = range.first; id <= range.last; ++id) {
            GMManager::Instance().SendGM(fmt::format("ai {} {}", id, count));
        }
    }
    StartRoutine(WaitClick());
}

engine::Routine GMSuitPanel::WaitClick() {
    Tell("添加成功请等待三秒继续");
    co_await engine::Wait::Seconds(kKitSeconds);
    OnHide();
}

void GMSuitPanel::OnClickGetSoul() {
    constexpr ItemRange kSouls{60005, 60142};
    for (int id = kSouls.first; id <= kSouls.last; ++id) {
        GMManager::Instance().SendGM(fmt::format("ai {0}", id));
    }
}

void GMSuitPanel::OnClickOpenPet() { SendAll({"tsq 5", "spl 13 10"}); }

void GMSuitPanel::OnClickOpenHorse() {
    if (PlayerInfoMgr::Instance().getLvl() < kMountLevel) SendAll({"slng 20"});
    SendAll({"setprop 5063 1", "shl 100", "ai 43100", "ai 43102"});
    UnlockMounts();
    DelayAction::DelayInvoke("horsejiesuointerval_gm", 2, Action::To<&UnlockMounts>());
}

void GMSuitPanel::OnClickGodMonster() {
    SendAll({"ai 16343014 20", "ai 16243014 20", "ai 16143014 20", "ai 16443014 20",
             "ai 16543014 20", "ai 16630003 60"});
}

void GMSuitPanel::OnClickMakeRole() {
    for (const char* timer : {kRoleTimer, kConfirmTimer, kScriptsTimer}) {
        if (TimeMgr::Instance().CheckHasTimeInterval(timer)) return Tell("建号中 自己默数1秒");
    }
    SendAll({"slng 300", "oasq", "asa", "sjl 3", "getsuit 8 4 3", "shl", "am 999999999"});
    const auto character = PlayerInfoMgr::Instance().getPlayerInfo();
    if (character && character->mclass >= 1 && character->mclass <= std::ssize(jobWeaponId)) {
        const int weapon = jobWeaponId[static_cast<std::size_t>(character->mclass - 1)];
        GMManager::Instance().SendGM(fmt::format("ai {}", weapon));
    }
    SendAll({"ai 15030104", "ai 15020104 2", "ai 15012411", "ai 15030104"});
    DelayAction::DelayInvoke(kRoleTimer, 2, Action::To<&LetScriptsMakeRole>());
    SendAll({"ai 99971 158", "ai 40064 999", "ai 4 4000", "ai 13 2000000000", "spp", "ai 40045 20",
             "ai 40042 50", "ai 40039 100"});
    for (int i = 0; i < 5; ++i) SendAll({"ai 50002 999"});
    SendAll({"spl 1 10", "spl 2 10", "spl 3 10", "spl 4 10", "spl 5 10", "spl 6 6"});
}

void GMSuitPanel::SendMsgByFuncid(const std::string& funcid, int datax, int datay) {
    GMOperateTool::SendMsgByFuncid(funcid, datax, datay);
}

}  // namespace game
