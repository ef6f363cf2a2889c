#include "update/download/DownloadFailManager.h"

#include <algorithm>
#include <exception>
#include <mutex>

#include "core/config/AppConst.h"
#include "core/jobs/ThreadEventHelperManager.h"
#include "core/jobs/ThreadManager.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Text.h"
#include "engine/system/Address.h"
#include "engine/system/Files.h"
#include "update/download/DownloadRecord.h"

namespace game {

namespace {

std::string FailFile() { return AppConst::LocalDownPath() + AppConst::TagDownFailName; }

/// Adds the names that the list lacks. Returns whether the file is there.
bool ReadFile(const std::string& file, std::vector<std::string>& list) {
    const auto text = engine::ReadFile(file);
    if (!text) return false;
    for (const std::string_view line : engine::Split(engine::WithoutMark(text->View()), '\n')) {
        if (engine::IsPathInside(line) && std::ranges::find(list, line) == list.end()) {
            list.emplace_back(line);
        }
    }
    return true;
}

bool WriteList(const std::vector<std::string>& list) {
    std::string lines;
    for (const std::string& name : list) lines += name + "\n";
    try {
        QFileUtils::CreateDir(AppConst::LocalDownPath());
        engine::WriteFile(FailFile(), lines);
    } catch (const std::exception& e) {
        ThreadEventHelperManager::Instance().AddErrorLog(e.what());
        return false;
    }
    return true;
}

}  // namespace

bool DownloadFailManager::AddFailFile(const std::string& bundle) {
    return bundle.empty() || DownloadRecord::Append(FailFile(), bundle + "\n");
}

std::vector<std::string> DownloadFailManager::GetFailFileList() const {
    const std::lock_guard lock(ThreadManager::FileLock);
    const std::string second = FailFile() + ".temp";
    std::vector<std::string> list;
    ReadFile(FailFile(), list);
    if (ReadFile(second, list) && WriteList(list)) QFileUtils::DeleteFile(second);
    return list;
}

bool DownloadFailManager::SetFailFileList(const std::vector<std::string>& bundles) {
    const std::lock_guard lock(ThreadManager::FileLock);
    if (!bundles.empty()) return WriteList(bundles);
    QFileUtils::DeleteFile(FailFile());
    return true;
}

void DownloadFailManager::ClearFailFile() {
    const std::lock_guard lock(ThreadManager::FileLock);
    QFileUtils::DeleteFile(FailFile());
}

}  // namespace game
