#pragma once

#include <bit>
#include <cstddef>
#include <cstring>
#include <stdexcept>
#include <string_view>
#include <type_traits>

namespace engine {

/// Data from outside is not what it should be.
class DataError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Reads little-endian data from outside. What would lead past the end throws `DataError`.
class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : left_(bytes) {}

    std::size_t Left() const { return left_.size(); }

    /// The next bytes where they are, without a copy.
    std::string_view Take(std::size_t count) {
        if (count > left_.size()) throw DataError("the data ends too early");
        const std::string_view taken = left_.substr(0, count);
        left_.remove_prefix(count);
        return taken;
    }

    template <class T>
        requires std::is_arithmetic_v<T>
    T Read() {
        static_assert(std::endian::native == std::endian::little);
        T value;
        std::memcpy(&value, Take(sizeof(T)).data(), sizeof(T));
        return value;
    }

private:
    std::string_view left_;
};

}  // namespace engine
