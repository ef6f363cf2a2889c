#pragma once

namespace game {

/// Describes the buttons, the pointer components and the safe area.
void DescribePointerWidgets();

}  // namespace game
