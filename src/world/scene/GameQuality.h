#pragma once

namespace game {

enum class GameQuality { SUPER_LOW = 0, LOW = 1, MIDDLE = 2, HIGH = 3 };

}  // namespace game
