#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/ByteReader.h"

namespace game {

/// Reads LZMA streams and the archives made of them; docs/formats.md gives the layouts. Damaged
/// data throws `engine::DataError`. Any thread.
class StreamZip {
public:
    /// The most that one stream may unpack to.
    static constexpr std::uint64_t kMostBytes = 128 << 20;

    struct Entry {
        std::string name;         // a relative path with "/" that stays inside any folder
        std::string_view packed;  // for `Unzip`; points into the archive
    };

    /// Memory grows with what is really decoded, not with the size that the header claims.
    static std::string Unzip(std::string_view stream);
    /// Reads the next entry of an archive, which ends where the reader has nothing left.
    static Entry ReadEntry(engine::ByteReader& archive);
};

}  // namespace game
