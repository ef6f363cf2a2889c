#pragma once

namespace game {

void DescribeDungeonPanels();

}  // namespace game
