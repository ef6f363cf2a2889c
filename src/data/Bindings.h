#pragma once

namespace game {

void DescribeData();

}  // namespace game
