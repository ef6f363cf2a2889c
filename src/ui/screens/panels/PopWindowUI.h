#pragma once

#include <cstdint>
#include <string>

#include "engine/ui/Label.h"
#include "engine/ui/controls/Button.h"
#include "ui/framework/windows/BaseUI.h"
#include "ui/framework/windows/PopWindowType.h"

namespace game {

/// The window for messages and questions. Its parameters, any number of them from the front:
///
///     text, type, OK target, OK call, cancel target, cancel call, OK label, cancel label,
///     has a toggle, closes itself, toggle call, toggle label, toggle state, key of the choice
///
/// A call is an action, a script function, or the name of a method of the target. With a key the
/// toggle stands for "do not ask again": once it was set, such a question is answered at once.
class PopWindowUI : public BaseUI {
public:
    void OnShow(const engine::Args& param) override;
    void OnHide() override;
    PanelLvlEnum GetLvl() const override { return PanelLvlEnum::PopWindowUI; }
    /// Presses the only button, when there is one.
    void LeaveByBackKey() override;

    void pressOKButton();
    void pressCancelButton();
    void pressCheckOnceButton();

    void setType(PopWindowType type);
    void FreshCheckFubenCD(const std::string& name, float time);

    // Of the template.
    engine::Handle<engine::Label> mText;
    engine::Handle<engine::SceneObject> button_ok, button_cancel, button_other, button_close;
    engine::Handle<engine::Button> buttonhiedpanel;  // covers the whole window

private:
    engine::Transform* Toggle() const;
    void SetToggle(const engine::ValueList& param);
    void Answer(const engine::Action& call, bool closes);
    void StartCountdown();
    void StopCountdown();

    engine::Action ok_, cancel_;
    std::string funcName_;  // the key of the choice
    engine::Delegate<void(bool)> onToggle_;
    bool closeMySelf_ = true;
    PopWindowType type_ = PopWindowType::None;
    bool isCounting_ = false;
    float timer_ = 0;  // seconds of the countdown
};

}  // namespace game
