#pragma once

#include "core/Upcall.h"
#include "engine/scene/Component.h"

namespace game {

enum class UIKeyCode { None = 0, Button1 = 30, Button2 = 31, Button3 = 32 };

/// Makes a button on the screen a key of the input module.
class KeyBinding final : public engine::Component {
public:
    enum class UIAction { PressAndClick = 0, Select = 1 };

    /// Returns the input module, or null; its object gets the messages of all bindings.
    static inline Upcall<engine::Component*()> inputModule{"KeyBinding::inputModule"};

    UIKeyCode keyCode = UIKeyCode::None;
    UIAction action = UIAction::PressAndClick;

    /// Templates bind it to the button's click.
    void OnClick();

    void OnStarted() override;
};

}  // namespace game
