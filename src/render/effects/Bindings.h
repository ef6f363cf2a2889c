#pragma once

namespace game {

void DescribeEffects();

}  // namespace game
