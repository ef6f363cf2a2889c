#include "resource/tables/DefaultResTableManager.h"

#include "engine/base/Text.h"

namespace game {

std::string DefaultResTableManager::GetDefaultPath(const std::string& folder) const {
    const auto found = dicAllData_.find(folder);
    return found != dicAllData_.end() ? found->second : folder;
}

void DefaultResTableManager::ExecuteParse(const std::string& content) {
    dicAllData_.clear();
    for (const std::string_view line : Lines(content)) {
        const auto fields = engine::Split(line, '\t');
        if (fields.size() != 2) continue;
        dicAllData_.try_emplace(std::string(engine::Trimmed(fields[0])),
                                engine::Trimmed(fields[1]));
    }
}

}  // namespace game
