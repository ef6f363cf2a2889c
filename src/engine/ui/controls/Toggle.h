#pragma once

#include "engine/ui/controls/Control.h"
#include "engine/ui/controls/ControlEvent.h"

namespace engine {

/// Is on or off, which its mark shows.
class Toggle final : public Control {
public:
    ControlEvent<bool> onChanged;
    Handle<Graphic> mark;
    /// Of toggles with the same group object only one is on, and a click does not turn it off.
    Handle<SceneObject> group;

    bool IsOn() const { return on_; }
    /// Tells the listeners while it is active.
    void SetOn(bool on);
    /// Tells nobody, as when a window is filled before the player has touched it.
    void SetOnSilently(bool on);

    void OnEnabled() override;
    void OnPointerClick(const PointerEvent& event) override;

private:
    void Show();
    /// Those of its group, if it is on. Hidden ones too, or two would be on when they are shown.
    void TurnOthersOff(void (Toggle::*set)(bool));

    bool on_ = false;
};

}  // namespace engine
