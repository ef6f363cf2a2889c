#pragma once

namespace game {

void DescribeEnvironment();

}  // namespace game
