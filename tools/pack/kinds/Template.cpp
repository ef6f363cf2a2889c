#include <algorithm>
#include <cstddef>
#include <nlohmann/json.hpp>
#include <string_view>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

/// Stays the text that it is; but what the client could not read shall not get that far.
std::string PackTemplate(const std::filesystem::path& file) {
    std::string text = ReadWhole(file);
    try {
        if (nlohmann::json::parse(text).is_object()) return text;
    } catch (const nlohmann::json::parse_error& e) {
        // The last byte that was read is the first one that does not fit.
        const std::string_view sound =
            std::string_view(text).substr(0, std::max<std::size_t>(e.byte, 1) - 1);
        const std::string_view what(e.what());
        throw SourceError(file, std::count(sound.begin(), sound.end(), '\n') + 1,
                          std::string(what.substr(what.find(": ") + 2)));
    } catch (const nlohmann::json::exception& e) {  // a number that is too large
        throw SourceError(file, 0, e.what());
    }
    throw SourceError(file, 1, "a template is one JSON object");
}

}  // namespace game::pack
