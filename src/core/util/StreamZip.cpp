/*
 * Packs bytes into LZMA streams with liblzma, chains such streams into archives, and does both in
 * reverse. Zip and Unzip drive liblzma through the same loop, Run, which also frees the coder.
 * MultiZip appends a name, a length and a stream for each file; MultiUnzip takes these back one by
 * one with ReadEntry, unpacks each with Unzip and writes it out. Both directions hold to the same
 * size limit.
 */
#include "core/util/StreamZip.h"

#include <lzma.h>

#include <algorithm>
#include <array>
#include <cstddef>
#include <memory>
#include <stdexcept>

#include "core/util/QFileUtils.h"
#include "engine/system/Address.h"
#include "engine/system/Files.h"

namespace game {

using engine::DataError;

namespace {

constexpr std::size_t kPropertyBytes = 5;
// Our packs use a dictionary of 8 MiB.
constexpr std::uint64_t kMaxDecoderBytes = 80 << 20;

template <class T>
void WriteNumber(std::string& bytes, T number) {
    // Copies the number as it lies in memory. The .lzma header wants little-endian numbers, which
    // is what a little-endian machine stores.
    bytes.append(reinterpret_cast<const char*>(&number), sizeof number);
}

/// Runs the coder over the input, and appends what comes out. Returns whether the stream has ended.
bool Run(lzma_stream& coder, lzma_ret started, std::string_view input, std::string& output) {
    // Frees the coder on every way out, also when append throws, or when the start has failed and
    // the loop never runs.
    const std::unique_ptr<lzma_stream, decltype(&lzma_end)> owner(&coder, &lzma_end);
    coder.next_in = reinterpret_cast<const std::uint8_t*>(input.data());
    coder.avail_in = input.size();
    std::array<char, 1 << 16> piece;
    lzma_ret result = started;
    while (result == LZMA_OK) {
        coder.next_out = reinterpret_cast<std::uint8_t*>(piece.data());
        coder.avail_out = piece.size();
        // All input is there from the first call, hence LZMA_FINISH. On input that breaks off,
        // liblzma soon reports LZMA_BUF_ERROR, which ends the loop.
        result = lzma_code(&coder, LZMA_FINISH);
        output.append(piece.data(), piece.size() - coder.avail_out);
    }
    return result == LZMA_STREAM_END;
}

std::string WithSlashes(std::string path) {
    std::ranges::replace(path, '\\', '/');
    return path;
}

}  // namespace

std::string StreamZip::Zip(std::string_view bytes) {
    if (bytes.size() > kMaxBytes) throw DataError("too large for a .lzma stream");
    lzma_options_lzma options{.dict_size = 8 << 20,
                              .lc = 3,
                              .lp = 0,
                              .pb = 2,
                              .mode = LZMA_MODE_NORMAL,
                              .nice_len = 128,
                              .mf = LZMA_MF_BT4};
    // Unlike the plain filter, this one writes no end marker.
    const lzma_filter filters[] = {{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}};
    // (2 * 5 + 0) * 9 + 3 = 93, or 0x5D. With the four bytes of the dictionary size it makes up
    // kPropertyBytes; eight bytes of length follow, so the header takes 13.
    std::string stream(1, static_cast<char>((options.pb * 5 + options.lp) * 9 + options.lc));
    WriteNumber(stream, options.dict_size);
    WriteNumber<std::uint64_t>(stream, bytes.size());
    lzma_stream encoder = LZMA_STREAM_INIT;
    if (!Run(encoder, lzma_raw_encoder(&encoder, filters), bytes, stream))
        throw std::runtime_error("the LZMA encoder has failed");
    return stream;
}

std::string StreamZip::MultiZip(const std::vector<std::string>& filePaths) {
    std::string archive;
    for (const std::string& given : filePaths) {
        const std::string path = WithSlashes(given);
        // Without a slash, npos + 1 wraps to 0 and the whole path is the name.
        const std::string name = path.substr(path.rfind('/') + 1);
        const std::string packed = Zip(QFileUtils::GetByteFromPath(path).View());
        engine::AppendText(archive, name);
        WriteNumber(archive, static_cast<std::int32_t>(packed.size()));
        archive += packed;
    }
    return archive;
}

void StreamZip::MultiUnzip(std::string_view zipbytes, const std::string& dir) {
    const std::string folder = WithSlashes(dir);
    for (engine::ByteReader archive(zipbytes); archive.Left() > 0;) {
        const Entry entry = ReadEntry(archive);
        // ReadEntry lets "a/b" through as a relative path; here it is refused, since the files go
        // straight into the folder.
        if (entry.name == "." || entry.name.find('/') != std::string::npos)
            throw DataError("the archive contains an invalid file name");
        // Unpacked before the folder is made, so a damaged first entry leaves no new folder
        // behind.
        const std::string bytes = Unzip(entry.packed);
        QFileUtils::CreateDir(folder);
        engine::WriteFile(folder + "//" + entry.name, bytes);
    }
}

std::string StreamZip::Unzip(std::string_view stream) {
    if (stream.size() < kPropertyBytes) throw DataError("input .lzma is too short");
    engine::ByteReader header(stream.substr(kPropertyBytes));
    if (header.Left() < sizeof(std::uint64_t)) throw DataError("Can't Read 1");
    // An unknown size, which the format writes as all ones, is refused here too.
    if (header.Read<std::uint64_t>() > kMaxBytes) throw DataError("the .lzma stream is too large");

    lzma_stream decoder = LZMA_STREAM_INIT;
    std::string bytes;
    if (!Run(decoder, lzma_alone_decoder(&decoder, kMaxDecoderBytes), stream, bytes))
        throw DataError("the .lzma stream is damaged");
    return bytes;
}

StreamZip::Entry StreamZip::ReadEntry(engine::ByteReader& archive) {
    Entry entry;
    entry.name = WithSlashes(std::string(archive.TakeText()));
    // Names end up in lists with one path per line.
    if (!engine::IsPathInside(entry.name) || entry.name.find('\n') != std::string::npos) {
        throw DataError("a path in the archive leads out of its folder");
    }
    entry.packed = archive.Take(archive.Read<std::uint32_t>());
    return entry;
}

}  // namespace game
