#include "resource/tables/FiltrationDebugResTableManager.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/base/Value.h"
#include "resource/bundles/ZipIDConfig.h"

namespace game {

bool FiltrationDebugResTableManager::CheckIsFiltraRes(std::string path) const {
    std::ranges::replace(path, '\\', '/');
    for (std::string_view part = path; !part.empty();) {
        const auto found = dicAllData_.find(part);
        if (found != dicAllData_.end()) return found->second >= ZipIDConfig::Instance().MaxZipID();
        const std::size_t end = part.rfind('/');
        part = part.substr(0, end == std::string_view::npos ? 0 : end);
    }
    return false;
}

void FiltrationDebugResTableManager::ExecuteParse(const std::string& content) {
    dicAllData_.clear();
    for (const std::string_view line : Lines(content)) {
        const auto fields = engine::Split(line, '\t');
        if (fields.size() != 2) continue;
        if (const auto zipID = engine::ParseInt(fields[1])) {
            dicAllData_.try_emplace(std::string(engine::Trimmed(fields[0])), *zipID);
        }
    }
}

}  // namespace game
