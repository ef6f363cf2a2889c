#pragma once

namespace game {

void DescribeUpdate();

}  // namespace game
