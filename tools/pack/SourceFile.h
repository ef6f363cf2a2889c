#pragma once

#include <cstddef>
#include <filesystem>
#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <string_view>

namespace game::pack {

/// What is wrong with a source file, as "file:line: text". Line 0 means the file as a whole.
class SourceError : public std::runtime_error {
public:
    SourceError(const std::filesystem::path& file, std::size_t line, const std::string& text);
};

std::string ReadWhole(const std::filesystem::path& file);
/// The object that the text is. Throws `SourceError` with the line of the fault.
nlohmann::json ParseObject(const std::filesystem::path& file, std::string_view text);

}  // namespace game::pack
