#include "pack/SourceFile.h"

#include <fmt/format.h>

#include <fstream>
#include <iterator>
#include <nlohmann/json.hpp>
#include <system_error>

#include "pack/Inputs.h"

namespace game::pack {

using nlohmann::json;

SourceError::SourceError(const std::filesystem::path& file, std::size_t line,
                         const std::string& text)
    : std::runtime_error(
          line == 0 ? fmt::format("{}: {}", file.lexically_normal().string(), text)
                    : fmt::format("{}:{}: {}", file.lexically_normal().string(), line, text)) {}

std::string ReadWhole(const std::filesystem::path& file) {
    DeclareInput(file);
    std::ifstream stream(file, std::ios::binary);
    std::string bytes{std::istreambuf_iterator(stream), {}};
    if (!stream) throw SourceError(file, 0, "cannot be read");
    return bytes;
}

std::string ReadText(const std::filesystem::path& file) {
    std::string text = ReadWhole(file);
    if (text.starts_with("\xEF\xBB\xBF")) text.erase(0, 3);
    return text;
}

void WriteWhole(const std::filesystem::path& file, std::string_view bytes) {
    std::filesystem::create_directories(file.parent_path());
    std::filesystem::path draft = file;
    draft += ".new";
    std::ofstream stream(draft, std::ios::binary);
    stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    stream.close();
    std::error_code failure;
    if (stream) std::filesystem::rename(draft, file, failure);
    if (stream && !failure) return;
    std::filesystem::remove(draft, failure);
    throw SourceError(file, 0, "cannot be written");
}

bool HasContent(const std::filesystem::path& file, std::string_view bytes) {
    return std::filesystem::exists(file) && ReadWhole(file) == bytes;
}

nlohmann::json ParseObject(const std::filesystem::path& file, std::string_view text) {
    try {
        json object = jsonplaces::Parse(text);
        if (object.is_object()) return object;
    } catch (const json::exception& e) {
        const jsonplaces::Mistake mistake = jsonplaces::Explain(text, e);
        throw SourceError(file, mistake.line, mistake.text);
    }
    throw SourceError(file, 1, "it must be one JSON object");
}

SourceError ErrorAt(const std::vector<std::filesystem::path>& files,
                    const std::exception& jsonError) {
    std::string text;
    for (const std::filesystem::path& file : files) {
        const jsonplaces::Mistake mistake = jsonplaces::Explain(ReadWhole(file), jsonError);
        if (mistake.line != 0) return {file, mistake.line, mistake.text};
        text = mistake.text;
    }
    return {files.front(), 0, text};
}

}  // namespace game::pack
