#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <type_traits>

namespace game {

/// Writes what `BinaryReader` reads, for the authoring tools.
class BinaryWriter {
public:
    void WriteInt32(std::int32_t value) { WriteArray<std::int32_t>({&value, 1}); }
    void WriteSingle(float value) { WriteArray<float>({&value, 1}); }
    /// Without a count.
    template <class T>
        requires std::is_trivially_copyable_v<T>
    void WriteArray(std::span<const T> items) {
        bytes_.append(reinterpret_cast<const char*>(items.data()), items.size_bytes());
    }

    const std::string& Bytes() const { return bytes_; }

private:
    std::string bytes_;
};

}  // namespace game
