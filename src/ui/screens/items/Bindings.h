#pragma once

namespace game {

void DescribeItemPanels();

}  // namespace game
