#pragma once

#include <cstdint>

namespace game {

/// Which buttons a message box has.
enum class PopWindowType : std::int32_t {
    OK = 0,
    Cancel = 1,
    Both = 2,
    None = 3,
    Other = 4,
    OnlyOK = 5,  // can be left in no other way
    WithCD = 6   // says yes by itself after five seconds
};

}  // namespace game
