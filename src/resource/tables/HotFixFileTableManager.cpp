#include "resource/tables/HotFixFileTableManager.h"

#include <string_view>
#include <utility>

#include "core/config/AppConst.h"
#include "core/config/UpdateKey.h"
#include "engine/asset/Asset.h"
#include "engine/asset/Bundle.h"
#include "resource/bundles/BundleFile.h"

namespace game {

namespace {

/// A copy that is missing or damaged says nothing about the bundles. Neither does one that a
/// stranger has made, unless it came with the package, as the key did.
bool IsGood(const std::string& name, std::string_view content) {
    if (!HotFixFileTableInfo::IsIntact(content)) return false;
    const bool isFromPackage = name.find(AppConst::streamingPath()) != std::string::npos;
    return isFromPackage || !UpdateKey::IsSet() || HotFixFileTableInfo::IsSigned(content);
}

}  // namespace

std::string HotFixFileTableManager::tableName() const {
    return AppConst::streamingPath() + AppConst::HotFixFileName;
}

void HotFixFileTableManager::ResetInfo() {
    if (downInfo_) localInfo_ = downInfo_;
}

std::int32_t HotFixFileTableManager::VersionOf(const std::string& file) {
    engine::Bundle* bundle = BundleFile::Named(file).Open();
    if (bundle == nullptr) return -1;
    const auto* text = bundle->Load<engine::TextAsset>(AppConst::HotFixFileName);
    const bool isGood = text != nullptr && IsGood(file, text->Bytes());
    const std::int32_t version = isGood ? HotFixFileTableInfo::VersionOf(text->Bytes()) : -1;
    bundle->Unload(/*destroyLoaded=*/true);
    return version;
}

void HotFixFileTableManager::ExecuteParse(const std::string& content) {
    ParseCourse(GetCurTableName(), content, nullptr)();
}

TableBase::TakeOver HotFixFileTableManager::ParseCourse(const std::string& name,
                                                        const std::string& content,
                                                        const Progress& /*progress*/) {
    if (!IsGood(name, content)) return [] {};
    const bool isFromServer = name.find(AppConst::LocalDownPath()) != std::string::npos;
    Info info = std::make_shared<const HotFixFileTableInfo>(content);
    return [this, isFromServer, info] { (isFromServer ? downInfo_ : localInfo_) = info; };
}

}  // namespace game
