#pragma once

#include <cstddef>
#include <filesystem>
#include <stdexcept>
#include <string>

namespace game::pack {

/// What is wrong with a source file, as "file:line: text". Line 0 means the file as a whole.
class SourceError : public std::runtime_error {
public:
    SourceError(const std::filesystem::path& file, std::size_t line, const std::string& text);
};

std::string ReadWhole(const std::filesystem::path& file);

}  // namespace game::pack
