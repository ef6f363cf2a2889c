#include "resource/bundles/ZipIDConfig.h"

#include <fmt/format.h>

#include "core/config/GameConfig.h"
#include "core/util/Debuger.h"
#include "engine/system/Preferences.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/tables/HotFixFileTableManager.h"

namespace game {

std::int32_t ZipIDConfig::MaxZipID() const {
    if (GameConfig::Instance().PackageType() != ePackageType::first) return MAX_ZIP_ID;
    return engine::Preferences::GetInt(ZIP_ID_KEY);
}

void ZipIDConfig::SaveMaxZipID(std::int32_t nZipID) {
    Debuger::PrintLog(fmt::format("当前ZipID={0}", nZipID));
    engine::Preferences::SetInt(ZIP_ID_KEY, nZipID);
    engine::Preferences::Save();
}

ZipIDConfig::DiffList ZipIDConfig::GetDiffList(std::int32_t zipID) const {
    DiffList diff;
    const auto& table = HotFixFileTableManager::Instance().NewestInfo();
    const auto* bundles = table ? table->GetZipList(zipID) : nullptr;
    if (bundles == nullptr) return diff;
    for (const std::string& path : *bundles) {
        if (SandBoxResManager::Instance().IsContains(path)) continue;
        diff.bundles.push_back(path);
        diff.bytes += table->GetMemory(path);
    }
    return diff;
}

}  // namespace game
