#pragma once

namespace game {

void DescribeCombatQuests();

}  // namespace game
