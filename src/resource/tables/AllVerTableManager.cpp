#include "resource/tables/AllVerTableManager.h"

#include "core/config/AppConst.h"
#include "engine/base/Text.h"
#include "engine/base/Value.h"

namespace game {

std::string AllVerTableManager::tableName() const {
    return AppConst::streamingPath() + AppConst::AllVerBundleFileName;
}

void AllVerTableManager::ExecuteParse(const std::string& content) {
    HotFixFileMD5.clear();
    const auto lines = engine::Split(content, '\n');
    if (lines.size() < 2) return;
    const auto parts = engine::Split(lines[0], ':');
    if (parts.size() >= 2) Version = engine::ParseInt(parts[1]).value_or(Version);
    HotFixFileMD5 = lines[1];
}

}  // namespace game
