#pragma once

namespace game {

void DescribeGameScene();

}  // namespace game
