#pragma once

namespace game {

/// The local player's data, PK modes, job names, and the bridges to data that the scripts keep.
void DescribePlayerData();

}  // namespace game
