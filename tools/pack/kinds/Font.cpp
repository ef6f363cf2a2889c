#include <nlohmann/json.hpp>
#include <vector>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

std::string PackBitmapFont(const std::filesystem::path& file) {
    std::filesystem::path image = file;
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
    return font.dump() + '\0' + PackPicture(image);
}

std::string PackFont(const std::filesystem::path& file) {
    std::string bytes = ReadWhole(file);
    // What the two kinds of outline fonts begin with.
    if (bytes.starts_with(std::string_view("\0\1\0\0", 4)) || bytes.starts_with("OTTO")) {
        return bytes;
    }
    throw SourceError(file, 0, "it is no font");
}

}  // namespace game::pack
