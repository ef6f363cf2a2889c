#pragma once

#include <cstddef>
#include <glm/ext/quaternion_float.hpp>
#include <string>
#include <string_view>

#include "pack/Bytes.h"

namespace game::pack {

/// Writes the fields of scene, region and terrain files.
class Stream {
public:
    /// Appends each value: an `int`, `float`, `bool`, vector, rotation or text.
    template <class... T>
    void Add(const T&... values) {
        (AddOne(values), ...);
    }
    const std::string& Bytes() const { return bytes_; }

private:
    template <class T>
    void AddOne(const T& value) {
        if constexpr (std::is_convertible_v<T, std::string_view>) {
            AddText(value);
        } else if constexpr (std::is_same_v<T, glm::quat>) {
            Add(value.x, value.y, value.z, value.w);
        } else {
            static_assert(!std::is_same_v<T, double> && !std::is_same_v<T, std::size_t>);
            AddBytes(bytes_, value);
        }
    }

    /// Its length comes first, seven bits to a byte.
    void AddText(std::string_view text) {
        std::size_t length = text.size();
        for (; length >= 128; length >>= 7) bytes_ += static_cast<char>(length | 128);
        bytes_ += static_cast<char>(length);
        bytes_ += text;
    }

    std::string bytes_;
};

}  // namespace game::pack
