#pragma once

namespace game {

void DescribeAfterimages();

}  // namespace game
