#pragma once

#include <cstddef>
#include <cstdint>
#include <cstring>
#include <initializer_list>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/ByteReader.h"
#include "engine/base/Math.h"

namespace game {

/// Reads the streams of a map: scene, region, terrain and model files. A read past the end, and a
/// count that the rest of the stream cannot hold, throws `engine::DataError`.
class BinaryReader {
public:
    /// The bytes must outlive the reader.
    explicit BinaryReader(std::string_view bytes) : all_(bytes), reader_(bytes) {}

    std::size_t Position() const { return all_.size() - reader_.Left(); }
    std::size_t Left() const { return reader_.Left(); }
    bool AtEnd() const { return reader_.Left() == 0; }
    void Seek(std::size_t position);
    void Skip(std::size_t bytes) { reader_.Take(bytes); }

    std::int32_t ReadInt32() { return reader_.Read<std::int32_t>(); }
    std::int64_t ReadInt64() { return reader_.Read<std::int64_t>(); }
    float ReadSingle() { return reader_.Read<float>(); }
    bool ReadBoolean() { return reader_.Read<std::uint8_t>() != 0; }
    std::string ReadString() { return std::string(reader_.TakeText()); }
    engine::Vector3 ReadVector3() { return {ReadSingle(), ReadSingle(), ReadSingle()}; }
    engine::Vector4 ReadVector4() { return {ReadVector3(), ReadSingle()}; }
    /// Stored as x, y, z, w.
    engine::Quaternion ReadRotation();
    engine::Color ReadRgb() { return {ReadSingle(), ReadSingle(), ReadSingle(), 1}; }
    engine::Color ReadRgba() { return {ReadSingle(), ReadSingle(), ReadSingle(), ReadSingle()}; }

    /// Consumes the next int32 and returns true if it is `tag`; otherwise leaves it in the stream.
    /// The four bytes must be there in both cases.
    bool ReadTag(std::int32_t tag);

    /// Returns the product of `counts`, which come from the stream, after checking that none is
    /// negative and that so many items of `itemBytes` fit into what is left.
    std::size_t CheckCount(std::initializer_list<std::int32_t> counts, std::size_t itemBytes) const;
    /// Reads an int32 count of items that take at least `itemBytes` each, and checks it.
    std::size_t ReadCount(std::size_t itemBytes) { return CheckCount({ReadInt32()}, itemBytes); }

    /// `count` numbers or vectors of floats, as they lie in memory.
    template <class T>
        requires std::is_trivially_copyable_v<T>
    std::vector<T> ReadArray(std::size_t count) {
        if (count > Left() / sizeof(T)) throw engine::DataError("the data ends too early");
        std::vector<T> items(count);
        const std::string_view bytes = reader_.Take(count * sizeof(T));
        if (count > 0) std::memcpy(items.data(), bytes.data(), bytes.size());
        return items;
    }
    /// An int32 count, then that many.
    template <class T>
    std::vector<T> ReadArray() {
        return ReadArray<T>(ReadCount(sizeof(T)));
    }

private:
    std::string_view all_;
    engine::ByteReader reader_;
};

}  // namespace game
