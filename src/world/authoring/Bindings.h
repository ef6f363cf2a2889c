#pragma once

namespace game {

void DescribeAuthoring();

}  // namespace game
