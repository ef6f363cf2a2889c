#include "resource/tables/AssetBundleRelyTableManager.h"

#include <utility>

#include "core/config/AppConst.h"
#include "engine/base/Text.h"

namespace game {

std::string AssetBundleRelyTableManager::tableName() const {
    return AppConst::ResourceRelyBundleName;
}

const AssetBundleRelyTableManager::Paths* AssetBundleRelyTableManager::GetAllRelyPath(
    std::string_view bundlePath) const {
    const auto found = allRelyPath_.find(bundlePath);
    return found != allRelyPath_.end() ? &found->second : nullptr;
}

void AssetBundleRelyTableManager::ExecuteParse(const std::string& content) {
    ParseCourse(tableName(), content, nullptr)();
}

TableBase::TakeOver AssetBundleRelyTableManager::ParseCourse(const std::string& /*name*/,
                                                             const std::string& content,
                                                             const Progress& progress) {
    auto parsed = std::make_shared<decltype(allRelyPath_)>();
    const auto lines = engine::Split(content, '\n');
    for (std::size_t i = 0; i < lines.size(); ++i) {
        if (progress) progress(static_cast<float>(i) / static_cast<float>(lines.size()));
        const auto fields = engine::Split(lines[i], '\t');
        if (fields.size() != 2) continue;
        Paths needed;
        for (const std::string_view path : engine::Split(fields[1], ';')) {
            if (!path.empty()) needed.emplace_back(path);
        }
        // The first line of a bundle counts.
        if (!needed.empty()) parsed->try_emplace(std::string(fields[0]), std::move(needed));
    }
    return [this, parsed] { allRelyPath_ = std::move(*parsed); };
}

}  // namespace game
