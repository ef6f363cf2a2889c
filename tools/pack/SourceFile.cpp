#include "pack/SourceFile.h"

#include <fmt/format.h>

#include <algorithm>
#include <fstream>
#include <iterator>
#include <nlohmann/json.hpp>

#include "pack/Inputs.h"

namespace game::pack {

SourceError::SourceError(const std::filesystem::path& file, std::size_t line,
                         const std::string& text)
    : std::runtime_error(line == 0 ? fmt::format("{}: {}", file.string(), text)
                                   : fmt::format("{}:{}: {}", file.string(), line, text)) {}

std::string ReadWhole(const std::filesystem::path& file) {
    DeclareInput(file);
    std::ifstream stream(file, std::ios::binary);
    std::string bytes{std::istreambuf_iterator(stream), {}};
    if (!stream) throw SourceError(file, 0, "cannot be read");
    return bytes;
}

void WriteWhole(const std::filesystem::path& file, std::string_view bytes) {
    std::filesystem::create_directories(file.parent_path());
    std::ofstream stream(file, std::ios::binary);
    stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    stream.close();
    if (!stream) throw SourceError(file, 0, "cannot be written");
}

bool HasContent(const std::filesystem::path& file, std::string_view bytes) {
    return std::filesystem::exists(file) && ReadWhole(file) == bytes;
}

nlohmann::json ParseObject(const std::filesystem::path& file, std::string_view text) {
    try {
        nlohmann::json object = nlohmann::json::parse(text);
        if (object.is_object()) return object;
    } catch (const nlohmann::json::parse_error& e) {
        // The last byte that was read is the first one that does not fit.
        const std::string_view sound = text.substr(0, std::max<std::size_t>(e.byte, 1) - 1);
        const std::string_view what(e.what());
        throw SourceError(file, std::count(sound.begin(), sound.end(), '\n') + 1,
                          std::string(what.substr(what.find(": ") + 2)));
    } catch (const nlohmann::json::exception& e) {  // a number that is too large
        throw SourceError(file, 0, e.what());
    }
    throw SourceError(file, 1, "it must be one JSON object");
}

}  // namespace game::pack
