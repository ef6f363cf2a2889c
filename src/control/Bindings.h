#pragma once

namespace game {

void DescribeControl();

}  // namespace game
