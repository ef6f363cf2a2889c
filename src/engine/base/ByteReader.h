#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <stdexcept>
#include <string>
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

    /// A text with its byte count before it, which takes seven bits of each of its bytes, the
    /// lowest first. The top bit says that another byte follows.
    std::string_view TakeText() {
        std::size_t length = 0;
        for (int shift = 0; shift < 35; shift += 7) {
            const auto byte = Read<std::uint8_t>();
            length |= std::size_t{byte & 0x7Fu} << shift;
            if (byte < 0x80) return Take(length);
        }
        throw DataError("the length of a text takes more than five bytes");
    }

private:
    std::string_view left_;
};

/// Writes what `ByteReader::TakeText` reads.
inline void AppendText(std::string& bytes, std::string_view text) {
    std::size_t length = text.size();
    for (; length >= 0x80; length >>= 7) bytes.push_back(static_cast<char>(length | 0x80));
    bytes.push_back(static_cast<char>(length));
    bytes += text;
}

}  // namespace engine
