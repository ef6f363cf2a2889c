#pragma once

namespace game {

/// Describes the local player's fight operations, and the receiver of clip events.
void DescribePlayerFights();

}  // namespace game
