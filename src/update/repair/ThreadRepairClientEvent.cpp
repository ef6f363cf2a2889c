#include "update/repair/ThreadRepairClientEvent.h"

#include <algorithm>
#include <utility>

#include "core/config/AppConst.h"
#include "core/util/QFileUtils.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"
#include "update/download/DownloadManager.h"

namespace game {

namespace {

using Helper = ThreadRepairClientEventHelper;

constexpr std::size_t kFilesPerPass = 5;

}  // namespace

bool ThreadRepairClientEvent::OnUpdate() {
    Helper& helper = Helper::Instance();
    if (!input_) {
        input_ = helper.Take();
        if (input_) ListChecks();
        return input_.has_value();
    }
    const std::size_t end = std::min(checked_ + kFilesPerPass, checks_.size());
    for (; checked_ < end; ++checked_) Check(*checks_[checked_]);
    if (!checks_.empty()) helper.percent = static_cast<int>(checked_ * 100 / checks_.size());
    if (checked_ == checks_.size()) {
        input_.reset();
        helper.Finish(std::move(result_));
    }
    return true;
}

void ThreadRepairClientEvent::Reset() {
    input_.reset();
    Helper::Instance().Finish(std::nullopt);
}

void ThreadRepairClientEvent::ListChecks() {
    const std::size_t folder = AppConst::hotFixBundlePath().size();
    for (const std::string& file : input_->files) {
        if (file.ends_with(DownloadManager::TEMP_DOWN_NAME)) {
            QFileUtils::DeleteFile(file);
        } else {
            result_.onDisk.insert(file.substr(folder));
        }
    }
    if (input_->info->GetZipList(0) == nullptr) {
        ThreadEventHelperManager::Instance().AddErrorLog(
            "修复客户端：zipData没有获取到ZipID=0的数据");
    }
    // Bundles of later packs count once they have been downloaded.
    for (const HotFixFileTableInfo::Bundle& bundle : input_->info->Bundles()) {
        if (bundle.zipID <= input_->zipID || result_.onDisk.contains(bundle.path) ||
            input_->setSandBox.contains(bundle.path)) {
            checks_.push_back(&bundle);
        }
    }
}

void ThreadRepairClientEvent::Check(const HotFixFileTableInfo::Bundle& bundle) {
    const std::string folder = result_.onDisk.contains(bundle.path)
                                   ? AppConst::hotFixBundlePath()
                                   : engine::Device::DataPath() + "/" + AppConst::HotFixDir;
    const auto bytes = engine::ReadFile(folder + bundle.path);
    const std::string hash = bytes ? BundleHash(bytes->View()) : "";
    const auto isSound = [&](const std::string& listed) {
        return bytes && (listed.empty() || listed == hash);
    };
    if (isSound(bundle.hash)) return;
    result_.wanted.bundles.push_back(bundle.path);
    result_.wanted.bytes += bundle.memory.value_or(0);
    const auto* old = input_->installed ? input_->installed->Find(bundle.path) : nullptr;
    if (old != nullptr && !isSound(old->hash)) result_.damaged.push_back(bundle.path);
}

}  // namespace game
