#pragma once

namespace game {

/// Describes the numbers of the windows and of their layers.
void DescribeWindowIds();

}  // namespace game
