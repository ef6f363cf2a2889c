#pragma once

namespace game {

/// Describes everything that templates and scripts reach of the core. Once, before the first of
/// them.
void DescribeCore();

}  // namespace game
