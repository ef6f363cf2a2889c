/*
 * Lets a map stream be repositioned and peeked at, and checks its counts against the bytes left,
 * so that damaged data throws before an array is allocated for it.
 */
#include "world/assets/BinaryReader.h"

#include <algorithm>

namespace game {

void BinaryReader::Seek(std::size_t position) {
    engine::ByteReader moved(all_);
    // A position past the end throws here, before reader_ changes.
    moved.Take(position);
    reader_ = moved;
}

engine::Quaternion BinaryReader::ReadRotation() {
    const engine::Vector4 stored = ReadVector4();
    return {stored.w, stored.x, stored.y, stored.z};
}

bool BinaryReader::ReadTag(std::int32_t tag) {
    engine::ByteReader ahead = reader_;
    if (ahead.Read<std::int32_t>() != tag) return false;
    reader_ = ahead;
    return true;
}

std::size_t BinaryReader::CheckCount(std::initializer_list<std::int32_t> counts,
                                     std::size_t itemBytes) const {
    if (std::ranges::any_of(counts, [](std::int32_t count) { return count < 0; })) {
        throw engine::DataError("a count is negative");
    }
    // Zero is dealt with here because the division by total below needs it to stay positive.
    if (std::ranges::find(counts, 0) != counts.end()) return 0;
    const std::size_t limit = Left() / itemBytes;
    std::size_t total = 1;
    for (const std::int32_t count : counts) {
        // Dividing instead of multiplying avoids overflow. With 100 bytes left and 4-byte items
        // the limit is 25: counts 5 and 5 pass, as 5 is not above 25 / 5, while 5 and 6 throw.
        if (static_cast<std::size_t>(count) > limit / total) {
            throw engine::DataError("a count is larger than the data");
        }
        total *= static_cast<std::size_t>(count);
    }
    return total;
}

}  // namespace game
