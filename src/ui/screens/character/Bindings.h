#pragma once

namespace game {

void DescribeCharacterPanels();

}  // namespace game
