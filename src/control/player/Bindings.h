#pragma once

namespace game {

void DescribeControlPlayer();

}  // namespace game
