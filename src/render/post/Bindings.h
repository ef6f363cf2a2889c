#pragma once

namespace game {

void DescribePostEffects();

}  // namespace game
