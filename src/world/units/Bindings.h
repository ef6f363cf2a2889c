#pragma once

namespace game {

void DescribeSceneUnits();

}  // namespace game
