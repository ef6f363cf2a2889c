#include "pack/BundleFile.h"

#include <zstd.h>

#include <cstddef>
#include <stdexcept>
#include <utility>

namespace game::pack {

namespace {

constexpr std::string_view kMagic = "VELT";
constexpr int kLevel = 14;  // higher ones take far longer and save little more
/// The client decompresses no more than that of a bundle.
constexpr std::size_t kMaxDecompressed = 256 << 20;

std::string Compress(const std::string& bytes) {
    std::string stream(ZSTD_compressBound(bytes.size()), '\0');
    const std::size_t size =
        ZSTD_compress(stream.data(), stream.size(), bytes.data(), bytes.size(), kLevel);
    if (ZSTD_isError(size) != 0) throw std::runtime_error(ZSTD_getErrorName(size));
    stream.resize(size);
    return stream;
}

/// The client reads these where they lie in the file for as long as they live. Compressed, they
/// would be in memory twice.
bool IsReadInPlace(const BundleEntry& entry) {
    return entry.kind == "font" || entry.kind == "sound";
}

void AddNumber(std::string& bytes, std::size_t number, int width) {
    if (number >> (8 * width) != 0) throw std::length_error("it is too large for a bundle");
    for (int i = 0; i < width; ++i) bytes += static_cast<char>(number >> (8 * i));
}

void AddText(std::string& bytes, std::string_view text) {
    AddNumber(bytes, text.size(), 2);
    bytes += text;
}

}  // namespace

std::string BundleBytes(std::string_view resourcePath, const Entries& entries, BundleForm form) {
    std::string bytes(kMagic);
    AddNumber(bytes, static_cast<std::size_t>(form), 4);
    AddText(bytes, resourcePath);
    AddNumber(bytes, entries.size(), 4);
    std::string contents;
    std::size_t decompressed = 0;
    for (const auto& [name, entry] : entries) {
        const std::size_t size = entry.bytes.size();
        AddText(bytes, name);
        AddText(bytes, entry.kind);
        AddNumber(bytes, size, 4);
        std::string stored = entry.bytes;
        if (form == BundleForm::Compressed) {
            std::string stream = IsReadInPlace(entry) ? entry.bytes : Compress(entry.bytes);
            if (stream.size() * 10 <= size * 9 && decompressed + size <= kMaxDecompressed) {
                decompressed += size;
                stored = std::move(stream);
            }
            AddNumber(bytes, stored.size(), 4);
        }
        contents += stored;
    }
    return bytes + contents;
}

bool IsPlain(std::string_view bundleBytes) {
    return bundleBytes.starts_with(kMagic) && bundleBytes.size() > kMagic.size() &&
           bundleBytes[kMagic.size()] == static_cast<char>(BundleForm::Plain);
}

}  // namespace game::pack
