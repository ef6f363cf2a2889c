#pragma once

#include <string>

namespace game {

/// Returns the values one after the other, each in the size of its type.
template <class... Values>
std::string Bytes(const Values&... values) {
    std::string bytes;
    (bytes.append(reinterpret_cast<const char*>(&values), sizeof values), ...);
    return bytes;
}

}  // namespace game
