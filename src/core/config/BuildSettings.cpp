/*
 * Loads the build's key=value file into one process-wide map, from which Get hands out references.
 * Read empties the map first, so references from earlier Get calls do not outlive a second Read.
 */
#include "core/config/BuildSettings.h"

#include <functional>
#include <map>

#include "core/util/Debuger.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Text.h"

namespace game {

namespace {

std::map<std::string, std::string, std::less<>>& Values() {
    // Never freed, so settings can still be read while other statics are being destroyed.
    static auto& values = *new std::map<std::string, std::string, std::less<>>;
    return values;
}

}  // namespace

void BuildSettings::Read(const std::string& file) {
    Values().clear();
    const auto text = QFileUtils::ReadBinary(file);
    if (!text) {
        Debuger::LogError("the build settings are missing: " + file);
        return;
    }
    for (std::string_view line : engine::Split(engine::WithoutMark(text->View()), '\n')) {
        if (line.ends_with('\r')) line.remove_suffix(1);
        const std::size_t equals = line.find('=');
        if (line.starts_with('#') || equals == std::string_view::npos) continue;
        // Only the first = splits, so "a=b=c" stores "b=c" under "a". Spaces are kept, and a
        // repeated key takes its last value.
        Values()[std::string(line.substr(0, equals))] = line.substr(equals + 1);
    }
}

const std::string& BuildSettings::Get(std::string_view key) {
    static const std::string none;
    const auto found = Values().find(key);
    return found == Values().end() ? none : found->second;
}

}  // namespace game
