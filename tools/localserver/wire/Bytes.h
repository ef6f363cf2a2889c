#pragma once

#include <concepts>
#include <cstddef>
#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

namespace game::server {

/// Bytes that are not what the protocol says; the text tells what is wrong.
class BadBytes : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// Reads from front to back and never past the end.
class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : left_(bytes) {}

    std::string_view Take(std::size_t count) {
        if (count > left_.size()) throw BadBytes("ends too early");
        const std::string_view taken = left_.substr(0, count);
        left_.remove_prefix(count);
        return taken;
    }

    template <std::integral T>
    T Number() {
        std::uint64_t value = 0;
        const std::string_view bytes = Take(sizeof(T));
        for (std::size_t i = 0; i < sizeof(T); ++i) {
            value |= std::uint64_t{static_cast<std::uint8_t>(bytes[i])} << (8 * i);
        }
        return static_cast<T>(value);
    }

    std::string_view Text() { return Take(Number<std::uint16_t>()); }

    std::size_t Left() const { return left_.size(); }

private:
    std::string_view left_;
};

class ByteWriter {
public:
    template <std::integral T>
    void Number(T value) {
        for (std::size_t i = 0; i < sizeof(T); ++i) {
            bytes.push_back(static_cast<char>(static_cast<std::uint64_t>(value) >> (8 * i)));
        }
    }

    void Text(std::string_view text) {
        if (text.size() > UINT16_MAX) throw BadBytes("a text is longer than its count can tell");
        Number(static_cast<std::uint16_t>(text.size()));
        bytes += text;
    }

    void Count(std::size_t count) {
        if (count > INT16_MAX) throw BadBytes("a list is longer than its count can tell");
        Number(static_cast<std::int16_t>(count));
    }

    std::string bytes;
};

}  // namespace game::server
