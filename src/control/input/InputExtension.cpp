/*
 * Compares pointer positions between press and release, and turns off fog in the current render
 * settings.
 */
#include "control/input/InputExtension.h"

#include <glm/geometric.hpp>

#include "engine/draw/RenderSettings.h"
#include "engine/system/Input.h"

namespace game {

void InputExtension::OnDown() { downPosition_ = engine::Input::MousePosition(); }

// The tolerance of 0.001 means that even one pixel of movement counts as a drag.
bool InputExtension::OnUp() {
    return glm::distance(downPosition_, engine::Input::MousePosition()) <= 0.001f;
}

void InputExtension::DisableFog() { engine::RenderSettings::Current().fog = false; }

}  // namespace game
