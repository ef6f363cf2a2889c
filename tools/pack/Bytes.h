#pragma once

#include <string>
#include <type_traits>
#include <vector>

namespace game::pack {

// Numbers as the client reads them: little-endian, like the machines that we build on.
template <class T>
void AddBytes(std::string& bytes, const T& value) {
    static_assert(std::is_trivially_copyable_v<T>);
    bytes.append(reinterpret_cast<const char*>(&value), sizeof(T));
}
template <class T>
void AddBytes(std::string& bytes, const std::vector<T>& values) {
    for (const T& value : values) AddBytes(bytes, value);
}

}  // namespace game::pack
