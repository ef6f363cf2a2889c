#pragma once

#include <filesystem>
#include <map>
#include <string>

#include "pack/Contents.h"
#include "pack/Inputs.h"

namespace game::pack {

/// A file of the package.
struct PackedFile {
    std::string digest;  // hash and size, as the resource table gives them
    Contents contents;
};

/// What one source, or the sources of one bundle, became.
struct Packed {
    std::string recipe;  // sources and key; empty for what has to be packed again in any case
    Inputs inputs;
    std::map<std::string, PackedFile> files;  // by their paths in the package
};

/// What a run of the packer leaves for the next one.
using Record = std::map<std::string, Packed>;

/// Empty when there is none that this packer understands.
Record ReadRecord(const std::filesystem::path& package);
void WriteRecord(const std::filesystem::path& package, const Record& record);

}  // namespace game::pack
