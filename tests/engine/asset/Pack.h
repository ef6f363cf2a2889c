#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

#include "tests/TemporaryFolder.h"

namespace engine {

/// Where this program and the packer were built.
inline std::string BuildFolder() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
}

/// Runs the packer on the folder's "source" and gives what it prints.
inline std::string Pack(const TemporaryFolder& folder, const std::string& options = "") {
    const std::string command = BuildFolder() + "/tools/pack/pack " + folder / "source" + " " +
                                folder / "out" + " --unchecked " + options + " > " +
                                folder / "printed" + " 2>&1";
    const int result = std::system(command.c_str());
    return (result == 0 ? "" : "failed: ") + folder.Read("printed");
}

/// Packs what has changed in the project's sample, and gives the package's folder.
inline std::string PackSample() {
    const std::string package = BuildFolder() + "/tests/sample";
    const std::string command = "flock " + package + ".lock " + BuildFolder() +
                                "/tools/pack/pack sample " + package + " --unchecked > /dev/null";
    return std::system(command.c_str()) == 0 ? package : "";
}

}  // namespace engine
