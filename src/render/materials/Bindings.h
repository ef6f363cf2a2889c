#pragma once

namespace game {

void DescribeMaterialSwitches();

}  // namespace game
