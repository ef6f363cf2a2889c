#pragma once

namespace game {

void DescribeSceneTriggers();

}  // namespace game
