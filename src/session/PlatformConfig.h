#pragma once

#include <cstdint>

namespace game {

/// What a platform is told about the player.
enum class PlatformConfig : std::int32_t {
    OP_SELEC_SERVICE = 0,
    OP_CREATE_ROLE = 1,
    OP_ENTER_GAME = 2,
    OP_ROLE_LEVEL_CHANGE = 3,
    OP_EXIT_GAME = 4
};

}  // namespace game
