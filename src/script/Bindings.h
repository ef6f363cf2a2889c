#pragma once

namespace game {

/// Describes everything of this floor that scripts reach.
void DescribeScript();

}  // namespace game
