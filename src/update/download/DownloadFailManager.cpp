#include "update/download/DownloadFailManager.h"

#include <algorithm>
#include <fstream>
#include <mutex>

#include "core/config/AppConst.h"
#include "core/jobs/ThreadManager.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Text.h"
#include "engine/system/Address.h"
#include "engine/system/Files.h"

namespace game {

namespace {

std::string FailFile() { return AppConst::LocalDownPath() + AppConst::TagDownFailName; }

}  // namespace

void DownloadFailManager::AddFailFile(const std::string& bundle) {
    if (bundle.empty()) return;
    const std::lock_guard lock(ThreadManager::FileLock);
    QFileUtils::CreateDir(AppConst::LocalDownPath());
    std::ofstream(FailFile(), std::ios::binary | std::ios::app) << bundle << '\n';
}

std::vector<std::string> DownloadFailManager::GetFailFileList() const {
    const std::shared_lock lock(ThreadManager::FileLock);
    std::vector<std::string> list;
    const auto text = engine::ReadFile(FailFile());
    if (!text) return list;
    for (const std::string_view line : engine::Split(engine::WithoutMark(text->View()), '\n')) {
        if (engine::IsPathInside(line) && std::ranges::find(list, line) == list.end()) {
            list.emplace_back(line);
        }
    }
    return list;
}

void DownloadFailManager::ClearFailFile() {
    const std::lock_guard lock(ThreadManager::FileLock);
    QFileUtils::DeleteFile(FailFile());
}

}  // namespace game
