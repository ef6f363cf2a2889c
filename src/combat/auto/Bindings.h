#pragma once

namespace game {

void DescribeCombatAutoBattle();

}  // namespace game
