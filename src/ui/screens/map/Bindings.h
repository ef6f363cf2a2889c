#pragma once

namespace game {

void DescribeWorldMap();

}  // namespace game
