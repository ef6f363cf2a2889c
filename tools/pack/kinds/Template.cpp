#include <nlohmann/json.hpp>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

/// Stays the text that it is; but what the client could not read shall not get that far.
std::string PackTemplate(const std::filesystem::path& file) {
    std::string text = ReadWhole(file);
    ParseObject(file, text);
    return text;
}

}  // namespace game::pack
