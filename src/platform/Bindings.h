#pragma once

namespace game {

void DescribePlatform();

}  // namespace game
