#pragma once

#include <filesystem>
#include <string>
#include <vector>

namespace game::pack {

struct CommandResult {
    int code = -1;       // 0 when all went well
    std::string output;  // without what it wrote on the error stream
};

/// Runs a program and waits for its end. The first word is its file.
CommandResult RunCommand(const std::vector<std::string>& words);

/// Where the packer was built, and with it the client and the local server.
std::filesystem::path BuildFolder();

}  // namespace game::pack
