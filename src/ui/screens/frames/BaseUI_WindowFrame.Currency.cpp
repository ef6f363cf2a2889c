#include "ui/screens/frames/BaseUI_WindowFrame.h"

#include "data/player/PlayerInfoMgr.h"
#include "engine/tween/Tweens.h"
#include "script/queries/Query.h"

// The currency bar: three amounts, each with an icon that pulses when the amount changes.
namespace game {

using engine::Handle;

namespace {

enum class Item_Things_Type : std::int16_t {
    Things_money = 2,
    Things_diamonds = 3,
    Things_bindDiamonds = 4
};

constexpr float kIconScale = 0.7f;
constexpr float kPulseStepSeconds = 0.2f;

void SetAmount(const Handle<engine::Label>& label, std::int64_t amount) {
    if (label) label->SetContent(std::to_string(amount));
}

/// The scripts may hold the new amount back, as while a reward is still being shown.
bool MayShowMoney(int amount) {
    const auto answer =
        Query("GetExReward", static_cast<int>(Item_Things_Type::Things_money), amount);
    return !answer || answer->GetBool(0);
}

}  // namespace

void BaseUI_WindowFrame::OnEnabled() {
    for (const auto& icon : {tranGold, tranVcoin, tranLockVcoin}) {
        if (icon) icon->SetLocalScale(engine::Vector3(kIconScale));
    }
}

void BaseUI_WindowFrame::FillCurrencyBar() {
    PlayerInfoMgr& player = PlayerInfoMgr::Instance();
    GetGoldNumText(player.mMoney(), mGoldText.get());
    SetAmount(mVcoinText, player.mDiamonds());
    SetAmount(mLockVcoinText, player.mBindDiamonds());
}

void BaseUI_WindowFrame::GetGoldNumText(std::int64_t num, engine::Label* text) {
    const auto answer = Query("GetCoinNumValue", num);
    if (answer && text != nullptr) text->SetContent(answer->GetString(0).value_or(""));
}

void BaseUI_WindowFrame::OnUpdPlayerDetailNotify(const DataPacket::Pointer& packet) {
    if (!packet) return;
    const int amount = packet->GetInt(1);
    switch (static_cast<Item_Things_Type>(packet->GetShort(0))) {
        case Item_Things_Type::Things_bindDiamonds:
            SetAmount(mLockVcoinText, amount);
            Pulse(tranLockVcoin);
            break;
        case Item_Things_Type::Things_diamonds:
            SetAmount(mVcoinText, amount);
            Pulse(tranVcoin);
            break;
        case Item_Things_Type::Things_money:
            if (!MayShowMoney(amount)) break;
            GetGoldNumText(amount, mGoldText.get());
            Pulse(tranGold);
            break;
        default:
            break;
    }
}

void BaseUI_WindowFrame::Pulse(Handle<engine::Transform> icon) {
    pulse_.Stop();  // an icon that it interrupts keeps the scale of its current step
    pulse_ = StartRoutine(ShakeGlod(icon));
}

engine::Routine BaseUI_WindowFrame::ShakeGlod(Handle<engine::Transform> icon) {
    for (const float scale : {0.8f, 0.6f, kIconScale}) {
        if (!icon) co_return;
        ScaleTo(*icon, engine::Vector3(scale, scale, 0), kPulseStepSeconds);
        co_await engine::Wait::Seconds(kPulseStepSeconds);
    }
}

}  // namespace game
