#pragma once

namespace game {

void DescribeControlCamera();

}  // namespace game
