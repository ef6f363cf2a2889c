#pragma once

namespace game {

void DescribeFrames();

}  // namespace game
