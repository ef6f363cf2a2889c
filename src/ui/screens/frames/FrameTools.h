#pragma once

#include <cstdint>

#include "engine/base/Object.h"

// What the windows with a fixed set of child panels share.

namespace engine {
class Label;
class SceneObject;
}  // namespace engine

namespace game {

class BaseUI;

/// Returns null for an object that is gone or is no window.
BaseUI* WindowOn(const engine::Handle<engine::SceneObject>& panel);

/// Writes an amount of money into a label, which may be null: above 10,000 as whole ten-thousands
/// and their unit.
void ShowAmount(engine::Label* label, std::int32_t amount);

/// The answer to a tap on a tab that has no content yet.
void TellNotOpenYet();

}  // namespace game
