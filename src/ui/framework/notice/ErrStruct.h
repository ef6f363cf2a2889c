#pragma once

#include <cstdint>
#include <string>

namespace game {

/// What the player is told of a failure.
struct ErrStruct {
    std::int32_t type = 0;  // 4: important enough for a window of its own
    std::string msg;
};

}  // namespace game
