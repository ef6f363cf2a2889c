#pragma once

namespace game {

void DescribeControlMovement();

}  // namespace game
