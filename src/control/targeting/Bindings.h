#pragma once

namespace game {

void DescribeControlTargeting();

}  // namespace game
