#pragma once

namespace game {

/// Describes the network's classes for scripts.
void DescribeNet();

}  // namespace game
