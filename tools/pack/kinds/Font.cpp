/*
 * Checks fonts on their way into a bundle. An outline font passes through byte for byte once its
 * table directory fits the file, while a bitmap font becomes its JSON, a zero byte and its picture
 * in one text.
 */
#include <cstddef>
#include <nlohmann/json.hpp>
#include <string_view>
#include <vector>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

namespace {

/// Whether all tables of an outline font lie in the file. Its numbers begin with their high bytes.
bool IsWholeFont(std::string_view bytes) {
    const auto number = [&](std::size_t at, std::size_t size) {
        std::size_t value = 0;
        for (const char byte : bytes.substr(at, size)) {
            // Without the cast, a byte above 0x7F could be negative and would set all the higher
            // bits.
            value = value << 8 | static_cast<unsigned char>(byte);
        }
        return value;
    };
    constexpr std::size_t kHead = 12, kEntry = 16;
    if (bytes.size() < kHead) return false;
    // The count of tables stands in two bytes at 4: with 10 tables the directory ends at 12 + 16 *
    // 10 = 172.
    const std::size_t end = kHead + kEntry * number(4, 2);
    if (bytes.size() < end) return false;
    for (std::size_t entry = kHead; entry < end; entry += kEntry) {
        if (number(entry + 8, 4) + number(entry + 12, 4) > bytes.size()) return false;
    }
    return true;
}

}  // namespace

std::string PackBitmapFont(const std::filesystem::path& file) {
    std::filesystem::path image = file;
    // Two extensions go, one per call: "digits.font.json" leads to "digits.glyphs.png".
    image.replace_extension().replace_extension(".glyphs.png");
    const nlohmann::json font = ParseObject(file, ReadWhole(file));
    try {
        if (!font.at("size").is_number()) throw Fault(font["size"], "the size is a number");
        for (const nlohmann::json& glyph : font.at("glyphs")) {
            if (glyph.get<std::vector<float>>().size() != 5)
                throw Fault(glyph, "a glyph has 5 numbers");
        }
    } catch (const nlohmann::json::exception& e) {
        throw ErrorAt({file}, e);
    }
    // dump() escapes control characters, so the first zero byte marks the end of the JSON.
    return font.dump() + '\0' + PackPicture(image);
}

std::string PackFont(const std::filesystem::path& file) {
    std::string bytes = ReadWhole(file);
    // What the two kinds of outline fonts begin with.
    if (!bytes.starts_with(std::string_view("\0\1\0\0", 4)) && !bytes.starts_with("OTTO")) {
        throw SourceError(file, 0, "not a font");
    }
    if (!IsWholeFont(bytes)) throw SourceError(file, 0, "is cut short");
    return bytes;
}

}  // namespace game::pack
