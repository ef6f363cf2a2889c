#pragma once

namespace game {

/// The GM tools, the debug cameras, the overlay and the performance log.
void DescribeDebugTools();

}  // namespace game
