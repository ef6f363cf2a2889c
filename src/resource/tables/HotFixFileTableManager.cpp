#include "resource/tables/HotFixFileTableManager.h"

#include <utility>

#include "core/config/AppConst.h"

namespace game {

std::string HotFixFileTableManager::tableName() const {
    return AppConst::streamingPath() + AppConst::HotFixFileName;
}

void HotFixFileTableManager::ResetInfo() {
    if (downInfo_) localInfo_ = downInfo_;
}

void HotFixFileTableManager::ExecuteParse(const std::string& content) {
    ParseCourse(GetCurTableName(), content, nullptr)();
}

TableBase::TakeOver HotFixFileTableManager::ParseCourse(const std::string& name,
                                                        const std::string& content,
                                                        const Progress& /*progress*/) {
    // A copy that is missing or damaged says nothing about the bundles.
    if (!HotFixFileTableInfo::IsIntact(content)) return [] {};
    const bool isFromServer = name.find(AppConst::LocalDownPath()) != std::string::npos;
    Info info = std::make_shared<const HotFixFileTableInfo>(content);
    return [this, isFromServer, info] { (isFromServer ? downInfo_ : localInfo_) = info; };
}

}  // namespace game
