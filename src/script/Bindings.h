#pragma once

namespace game {

/// Describes everything of this layer that scripts reach.
void DescribeScript();

}  // namespace game
