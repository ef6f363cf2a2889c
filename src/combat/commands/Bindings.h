#pragma once

namespace game {

void DescribeCombatCommands();

}  // namespace game
