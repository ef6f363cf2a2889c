#include "resource/tables/AllVerTableManager.h"

#include "core/config/AppConst.h"
#include "core/util/Debuger.h"
#include "engine/base/Text.h"
#include "engine/base/Value.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"

namespace game {

std::string AllVerTableManager::tableName() const {
    return AppConst::streamingPath() + AppConst::AllVerBundleFileName;
}

std::string AllVerTableManager::Load() {
    const auto bytes =
        engine::ReadFile(engine::Device::DataPath() + "/" + AppConst::AllVerBundleFileName);
    if (!bytes) Debuger::LogErrorFormat("项目中不存在表格{0}.velt", tableName());
    return bytes ? std::string(bytes->View()) : std::string();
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
