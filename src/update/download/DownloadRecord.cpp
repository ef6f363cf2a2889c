#include "update/download/DownloadRecord.h"

#include <fmt/format.h>

#include <algorithm>
#include <exception>
#include <mutex>
#include <string_view>
#include <vector>

#include "core/config/AppConst.h"
#include "core/jobs/ThreadEventHelperManager.h"
#include "core/jobs/ThreadManager.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Text.h"
#include "engine/system/Files.h"

namespace game {

std::string DownloadRecord::Path() { return AppConst::LocalDownPath() + AppConst::HotFixDownName; }

PathMap<std::string> DownloadRecord::ParseDownData() {
    PathMap<std::string> hashes;
    const std::lock_guard lock(ThreadManager::FileLock);
    const auto text = engine::ReadFile(Path());
    if (!text) return hashes;
    std::vector<std::string> order;
    bool isOutdated = false;
    for (const std::string_view line : engine::Split(engine::WithoutMark(text->View()), '\n')) {
        const auto parts = engine::Split(line, '|');
        if (parts.size() != 2 || parts[0].empty() || parts[1].empty()) continue;
        const auto [entry, isNew] = hashes.try_emplace(std::string(parts[0]), parts[1]);
        if (isNew) order.push_back(entry->first);
        if (entry->second != parts[1]) isOutdated = true;
        entry->second = parts[1];
    }
    if (!isOutdated) return hashes;

    std::string lines;
    for (const std::string& path : order) lines += fmt::format("{0}|{1}\n", path, hashes[path]);
    try {
        engine::WriteFile(Path(), lines);
    } catch (const std::exception& e) {
        ThreadEventHelperManager::Instance().AddErrorLog(
            fmt::format("解析已下载列表出错：{0}", e.what()));
    }
    return hashes;
}

bool DownloadRecord::Forget(const std::vector<std::string>& paths) {
    const std::lock_guard lock(ThreadManager::FileLock);
    const auto text = engine::ReadFile(Path());
    if (!text || paths.empty()) return true;
    std::string lines;
    for (const std::string_view line : engine::Split(engine::WithoutMark(text->View()), '\n')) {
        const std::string_view path = line.substr(0, line.find('|'));
        if (path.empty() || std::ranges::find(paths, path) != paths.end()) continue;
        lines.append(line) += '\n';
    }
    try {
        engine::WriteFile(Path(), lines);
    } catch (const std::exception& e) {
        ThreadEventHelperManager::Instance().AddErrorLog(e.what());
        return false;
    }
    return true;
}

bool DownloadRecord::Append(const std::string& file, const std::string& lines) {
    const std::lock_guard lock(ThreadManager::FileLock);
    try {
        if (QFileUtils::Exists(file)) {
            engine::AppendLines(file, lines);
        } else {
            QFileUtils::CreateDir(file.substr(0, file.rfind('/')));
            engine::WriteFile(file, "\xEF\xBB\xBF" + lines);
        }
    } catch (const std::exception& e) {
        ThreadEventHelperManager::Instance().AddErrorLog(e.what());
        return false;
    }
    return true;
}

}  // namespace game
