#pragma once

namespace game {

/// Describes the rankings.
void DescribeWorldData();

}  // namespace game
