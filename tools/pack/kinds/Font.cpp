#include <nlohmann/json.hpp>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

std::string PackBitmapFont(const std::filesystem::path& file) {
    std::filesystem::path image = file;
    image.replace_extension().replace_extension(".glyphs.png");
    return ParseObject(file, ReadWhole(file)).dump() + '\0' + ReadWhole(image);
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
