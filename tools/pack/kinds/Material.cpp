#include <nlohmann/json.hpp>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

std::string PackMaterial(const std::filesystem::path& file) {
    return ParseObject(file, ReadWhole(file)).dump();
}

}  // namespace game::pack
