#pragma once

#include <cstddef>
#include <filesystem>
#include <nlohmann/json_fwd.hpp>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "json/Places.h"

namespace game::pack {

/// What is wrong with a source file, as "file:line: text". Line 0 means the file as a whole.
class SourceError : public std::runtime_error {
public:
    SourceError(const std::filesystem::path& file, std::size_t line, const std::string& text);
};

/// Declares the file as an input, too.
std::string ReadWhole(const std::filesystem::path& file);
/// The same without the byte order mark that some editors begin a text with.
std::string ReadText(const std::filesystem::path& file);
/// Creates the folders above the file, and puts it in place as a whole. Throws `SourceError`.
void WriteWhole(const std::filesystem::path& file, std::string_view bytes);
/// True when the file exists and holds exactly these bytes.
bool HasContent(const std::filesystem::path& file, std::string_view bytes);
/// The object that the text is. Throws `SourceError` with the line of the fault.
nlohmann::json ParseObject(const std::filesystem::path& file, std::string_view text);

using jsonplaces::Fault;
/// A `Fault`, or any `json::exception`, with the line of its value in the first of the files that
/// has such a value.
SourceError ErrorAt(const std::vector<std::filesystem::path>& files,
                    const std::exception& jsonError);

}  // namespace game::pack
