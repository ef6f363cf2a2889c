#include "pack/Record.h"

#include <fstream>
#include <nlohmann/json.hpp>

#include "pack/SourceFile.h"

namespace game::pack {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(PackedFile, digest, contents)
NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE(Packed, recipe, inputs, files)

namespace {

constexpr char kFile[] = ".packed";

}  // namespace

Record ReadRecord(const std::filesystem::path& package) {
    try {
        return nlohmann::json::parse(std::ifstream(package / kFile)).get<Record>();
    } catch (const nlohmann::json::exception&) {
        return {};
    }
}

void WriteRecord(const std::filesystem::path& package, const Record& record) {
    WriteWhole(package / kFile, nlohmann::json(record).dump());
}

}  // namespace game::pack
