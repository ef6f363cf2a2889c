#pragma once

namespace game {

void DescribeMap();

}  // namespace game
