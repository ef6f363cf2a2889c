#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

#include "tests/TemporaryFolder.h"

namespace engine {

/// Runs the packer on the folder's "source" and gives what it prints.
inline std::string Pack(const TemporaryFolder& folder) {
    // It was built beside this program.
    const auto build = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
    const std::string command = build.string() + "/tools/pack/pack " + folder / "source" + " " +
                                folder / "out" + " > " + folder / "printed" + " 2>&1";
    const int result = std::system(command.c_str());
    return (result == 0 ? "" : "failed: ") + folder.Read("printed");
}

}  // namespace engine
