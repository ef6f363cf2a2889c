#include "ui/screens/panels/PopWindowUI.h"

#include <cstddef>
#include <optional>
#include <utility>

#include "core/frame/GameManager.h"
#include "core/time/TimeMgr.h"
#include "engine/base/Text.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/controls/Toggle.h"
#include "script/queries/LanguageMnager.h"
#include "ui/framework/GlobalTools.h"
#include "ui/framework/windows/ParamCallback.h"
#include "ui/framework/windows/UIMgr.h"

namespace game {

using engine::Value;

namespace {

constexpr int kOkText = 82249;
constexpr int kCancelText = 82254;
constexpr int kCountdownText = 84242;
constexpr int kOnceText = 84434;

constexpr char kTimer[] = "CheckWantToFuben";
constexpr float kCountdownSeconds = 5;

enum Slot : std::size_t {
    kText,
    kType,
    kOkTarget,
    kOkCall,
    kCancelTarget,
    kCancelCall,
    kOkLabel,
    kCancelLabel,
    kToggle,
    kCloses,
    kToggleCall,
    kToggleLabel,
    kToggleState,
    kKey,
    kSlots
};

/// Null beyond the end.
Value At(const engine::ValueList& param, Slot slot) {
    return slot < param.size() ? param[slot] : Value();
}

std::string TextAt(const engine::ValueList& param, Slot slot, int otherwise) {
    const Value value = At(param, slot);
    return value.IsNull() ? LanguageMnager::Get(otherwise) : value.Text();
}

/// What a text reads as; nothing when it is neither.
std::optional<bool> BoolOf(const Value& value) {
    const std::string text = engine::Lowered(value.Text());
    if (text != "true" && text != "false") return {};
    return text == "true";
}

PopWindowType TypeOf(const Value& value) {
    if (const auto* boxed = value.If<engine::EnumValue>()) {
        return static_cast<PopWindowType>(boxed->number);
    }
    const auto number = engine::ParseInt(value.Text());
    if (!number) throw engine::BadValue("unknown kind of message: " + value.Text());
    return static_cast<PopWindowType>(*number);
}

void SetLabel(const engine::Handle<engine::SceneObject>& button, const std::string& text) {
    auto* label = button ? button->GetInChildren<engine::Label>(true) : nullptr;
    if (label != nullptr) label->SetContent(text);
}

std::string CountdownText(float secondsLeft) {
    return LanguageMnager::Format(kCountdownText, engine::NumberText(secondsLeft));
}

}  // namespace

void PopWindowUI::OnShow(const engine::Args& arguments) {
    BaseUI::OnShow(arguments);
    const engine::ValueList param = arguments ? *arguments : engine::ValueList();
    StopCountdown();  // that of an earlier question must not answer this one
    if (buttonhiedpanel) buttonhiedpanel->SetEnabled(true);
    if (button_close) button_close->SetActive(false);

    const Value text = At(param, kText);
    if (mText) mText->SetContent(text.IsNull() ? "" : text.Text());
    const PopWindowType type = TypeOf(At(param, kType));
    ok_ = ParamCallback(At(param, kOkCall), At(param, kOkTarget));
    cancel_ = ParamCallback(At(param, kCancelCall), At(param, kCancelTarget));
    for (const auto& yes : {button_ok, button_other}) {  // the type decides which one is shown
        SetLabel(yes, TextAt(param, kOkLabel, kOkText));
    }
    SetLabel(button_cancel, TextAt(param, kCancelLabel, kCancelText));
    const Value closes = At(param, kCloses);
    const bool* isClosing = closes.If<bool>();
    closeMySelf_ = isClosing == nullptr || *isClosing;

    if (param.size() >= kSlots) {
        const auto* key = param[kKey].If<std::string>();
        funcName_ = key != nullptr ? *key : "";
    }
    const bool hasToggle = param.size() >= kSlots && !funcName_.empty() && BoolOf(param[kToggle]);
    if (hasToggle) {
        const auto choice = GameManager::Instance().funcDic.try_emplace(funcName_, false).first;
        if (choice->second) return pressOKButton();
    }
    if (mText) mText->Rectangle().SetAnchoredPosition({0, hasToggle ? -100 : -115});
    if (engine::Transform* toggle = Toggle()) toggle->Owner().SetActive(hasToggle);
    SetToggle(param);
    setType(type);
}

engine::Transform* PopWindowUI::Toggle() const { return GetTransform().FindChild("Panel/Toggle"); }

void PopWindowUI::SetToggle(const engine::ValueList& param) {
    if (auto callback = ParamCallback<bool>(At(param, kToggleCall)))
        onToggle_ = std::move(callback);
    engine::Transform* found = Toggle();
    if (found == nullptr) return;
    auto* toggle = found->Owner().Get<engine::Toggle>();
    if (toggle != nullptr && found->Owner().ActiveSelf()) {
        toggle->SetOnSilently(BoolOf(At(param, kToggleState)).value_or(false));
    }
    if (const auto label = ComponentAt<engine::Label>(*found, "Label"))
        label->SetContent(TextAt(param, kToggleLabel, kOnceText));
}

// ---- buttons ----

void PopWindowUI::setType(PopWindowType type) {
    type_ = type;
    constexpr float kSide = 100;
    constexpr float kHeight = -90;
    const auto place = [](const engine::Handle<engine::SceneObject>& button,
                          std::optional<float> x) {
        if (!button) return;
        button->SetActive(x.has_value());
        auto* rectangle = button->Get<engine::RectTransform>();
        if (x && rectangle != nullptr) rectangle->SetAnchoredPosition({*x, kHeight});
    };
    const auto show = [&](std::optional<float> ok, std::optional<float> cancel,
                          std::optional<float> other) {
        place(button_ok, ok);
        place(button_cancel, cancel);
        place(button_other, other);
    };
    switch (type) {
        case PopWindowType::OK:
            return show(0, {}, {});
        case PopWindowType::Cancel:
            return show({}, 0, {});
        case PopWindowType::Both:
            return show(kSide, -kSide, {});
        case PopWindowType::None:
            return show({}, {}, {});
        case PopWindowType::Other:
            return show({}, -kSide, kSide);
        case PopWindowType::OnlyOK:
            if (button_close) button_close->SetActive(false);
            if (buttonhiedpanel) buttonhiedpanel->SetEnabled(false);
            return show(0, {}, {});
        case PopWindowType::WithCD:
            show(kSide, -kSide, {});
            return StartCountdown();
    }
}

void PopWindowUI::StartCountdown() {
    isCounting_ = true;
    timer_ = 0;
    SetLabel(button_ok, CountdownText(kCountdownSeconds));
    TimeMgr::Instance().AddTimeInterval(
        kTimer, TimerStruct::Every(1, TimeInterval::To<&PopWindowUI::FreshCheckFubenCD>(this)));
}

void PopWindowUI::FreshCheckFubenCD(const std::string& /*name*/, float /*time*/) {
    if (!Owner().ActiveInHierarchy()) return;  // a camera flight hides the question
    if (++timer_ < kCountdownSeconds) {
        return SetLabel(button_ok, CountdownText(kCountdownSeconds - timer_));
    }
    StopCountdown();
    pressOKButton();
}

void PopWindowUI::StopCountdown() {
    if (!std::exchange(isCounting_, false)) return;
    TimeMgr::Instance().RmvTimeInterval(kTimer);
    SetLabel(button_ok, LanguageMnager::Get(kOkText));
}

void PopWindowUI::pressOKButton() { Answer(ok_, closeMySelf_); }

void PopWindowUI::pressCancelButton() { Answer(cancel_, true); }

void PopWindowUI::LeaveByBackKey() {
    type_ == PopWindowType::OnlyOK ? pressOKButton() : BaseUI::LeaveByBackKey();
}

void PopWindowUI::Answer(const engine::Action& call, bool closes) {
    UIMgr& windows = UIMgr::Instance();
    const engine::Handle self(this);
    const int requests = windows.Requests(uiNameIdx());
    call();
    // The call may have asked the next question, which may still wait, or have made a new window.
    const bool isLast = self && windows.Requests(uiNameIdx()) == requests;
    if (closes && isLast) windows.CloseForGood(uiNameIdx());
}

void PopWindowUI::pressCheckOnceButton() {
    const engine::Transform* found = Toggle();
    const auto* toggle = found != nullptr ? found->Owner().Get<engine::Toggle>() : nullptr;
    if (toggle == nullptr) return;
    onToggle_(toggle->IsOn());
    if (!funcName_.empty()) GameManager::Instance().funcDic[funcName_] = toggle->IsOn();
}

void PopWindowUI::OnHide() {
    BaseUI::OnHide();
    StopCountdown();
}

}  // namespace game
