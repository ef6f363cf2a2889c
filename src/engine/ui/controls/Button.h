#pragma once

#include "engine/ui/controls/Control.h"
#include "engine/ui/controls/ControlEvent.h"

namespace engine {

class Button final : public Control {
public:
    ControlEvent<> onClick;

    /// As a click does it.
    void Press();

    void OnPointerClick(const PointerEvent& event) override;
};

}  // namespace engine
