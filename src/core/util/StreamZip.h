#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/ByteReader.h"

namespace game {

/// Writes and reads LZMA streams and the archives made of them; docs/formats.md gives the layouts.
/// Damaged data throws `engine::DataError`. Any thread.
class StreamZip {
public:
    /// The most that one stream may unpack to.
    static constexpr std::uint64_t kMaxBytes = 128 << 20;

    struct Entry {
        std::string name;         // a relative path with "/" that stays inside any folder
        std::string_view packed;  // for `Unzip`; points into the archive
    };

    /// Returns one stream, which says its size and has no end marker.
    static std::string Zip(std::string_view bytes);
    /// Returns an archive of these files, each under its name without the folder. A backslash
    /// counts as a slash.
    static std::string MultiZip(const std::vector<std::string>& filePaths);
    /// Writes the files of such an archive into the folder, which is made with the first one. A
    /// name with a folder in it is damage.
    static void MultiUnzip(std::string_view zipbytes, const std::string& dir);

    /// Memory grows with what is really decoded, not with the size that the header claims.
    static std::string Unzip(std::string_view stream);
    /// Reads the next entry of an archive, which ends where the reader has nothing left.
    static Entry ReadEntry(engine::ByteReader& archive);
};

}  // namespace game
