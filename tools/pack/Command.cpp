/*
 * Runs other programs through the shell, each word quoted so that the shell passes it on
 * unchanged, and finds the build folder from the packer's own path.
 */
#include "pack/Command.h"

#include <cstdio>

namespace game::pack {

namespace {

std::string Quoted(const std::string& word) {
    std::string quoted = "'";
    // A quote cannot stand inside single quotes, so it's becomes 'it'\''s'.
    for (const char letter : word) quoted += letter == '\'' ? "'\\''" : std::string{letter};
    return quoted + "' ";
}

}  // namespace

CommandResult RunCommand(const std::vector<std::string>& words) {
    std::string command;
    for (const std::string& word : words) command += Quoted(word);
    CommandResult result;
    FILE* pipe = popen((command + "2>/dev/null").c_str(), "r");
    if (pipe == nullptr) return result;
    for (int letter = 0; (letter = std::getc(pipe)) != EOF;) {
        result.output += static_cast<char>(letter);
    }
    // On Linux this is a wait status: exit code 1 arrives as 256.
    result.code = pclose(pipe);
    return result;
}

std::filesystem::path BuildFolder() {
    return std::filesystem::read_symlink("/proc/self/exe")
        .parent_path()
        .parent_path()
        .parent_path();
}

}  // namespace game::pack
