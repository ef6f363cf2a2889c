#include "ui/framework/pointer/KeyBinding.h"

#include <array>

#include "engine/scene/SceneObject.h"

namespace game {

namespace {

void TellInputModule(std::string_view message, engine::Value argument) {
    if (const engine::Component* input = KeyBinding::inputModule()) {
        input->Owner().SendMessage(message, std::array{std::move(argument)});
    }
}

}  // namespace

void KeyBinding::OnStarted() { TellInputModule("OnKeyBinding", this); }

void KeyBinding::OnClick() {
    if (action == UIAction::PressAndClick) TellInputModule("OnKeyDown", static_cast<int>(keyCode));
}

}  // namespace game
