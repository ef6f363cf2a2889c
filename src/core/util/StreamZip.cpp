#include "core/util/StreamZip.h"

#include <lzma.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <memory>

#include "engine/system/Address.h"

namespace game {

using engine::DataError;

namespace {

constexpr std::size_t kPropertyBytes = 5;
// Our packs use a dictionary of 8 MiB.
constexpr std::uint64_t kMostDecoderBytes = 80 << 20;

/// Seven bits per byte, the lowest first; the top bit says that another byte follows.
std::size_t ReadCount(engine::ByteReader& reader) {
    std::size_t count = 0;
    for (int shift = 0; shift < 35; shift += 7) {
        const auto byte = reader.Read<std::uint8_t>();
        count |= static_cast<std::size_t>(byte & 0x7F) << shift;
        if (byte < 0x80) return count;
    }
    throw DataError("the length of a name in the archive has no end");
}

}  // namespace

std::string StreamZip::Unzip(std::string_view stream) {
    if (stream.size() < kPropertyBytes) throw DataError("input .lzma is too short");
    engine::ByteReader header(stream.substr(kPropertyBytes));
    if (header.Left() < sizeof(std::uint64_t)) throw DataError("Can't Read 1");
    if (header.Read<std::uint64_t>() > kMostBytes) throw DataError("the .lzma stream is too large");

    lzma_stream decoder = LZMA_STREAM_INIT;
    const std::unique_ptr<lzma_stream, decltype(&lzma_end)> owner(&decoder, &lzma_end);
    lzma_ret result = lzma_alone_decoder(&decoder, kMostDecoderBytes);
    decoder.next_in = reinterpret_cast<const std::uint8_t*>(stream.data());
    decoder.avail_in = stream.size();
    std::string bytes;
    std::array<char, 1 << 16> piece;
    while (result == LZMA_OK) {
        decoder.next_out = reinterpret_cast<std::uint8_t*>(piece.data());
        decoder.avail_out = piece.size();
        result = lzma_code(&decoder, LZMA_FINISH);
        bytes.append(piece.data(), piece.size() - decoder.avail_out);
    }
    if (result != LZMA_STREAM_END) throw DataError("the .lzma stream is damaged");
    return bytes;
}

StreamZip::Entry StreamZip::ReadEntry(engine::ByteReader& archive) {
    Entry entry;
    entry.name = archive.Take(ReadCount(archive));
    std::ranges::replace(entry.name, '\\', '/');
    // Names end up in lists with one path per line.
    if (!engine::IsPathInside(entry.name) || entry.name.find('\n') != std::string::npos) {
        throw DataError("a name in the archive is no path inside its folder");
    }
    entry.packed = archive.Take(archive.Read<std::uint32_t>());
    return entry;
}

}  // namespace game
