#pragma once

namespace game {

void DescribeGuide();

}  // namespace game
