#pragma once

namespace game {

void DescribeControlInput();

}  // namespace game
