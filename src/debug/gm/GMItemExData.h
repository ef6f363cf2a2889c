#pragma once

#include <cstdint>

namespace game {

/// An extra value of an item. No message carries it yet; the other GM records are generated from
/// protocol/messages.txt.
struct GMItemExData {
    std::int16_t idx = 0;
    std::int32_t data = 0;
};

}  // namespace game
