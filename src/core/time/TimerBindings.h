#pragma once

namespace game {

/// Describes packets, timers and dates for scripts.
void DescribeTimers();

}  // namespace game
