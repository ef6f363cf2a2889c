#include "update/download/PendingUpdate.h"

#include <fmt/format.h>

#include <exception>
#include <filesystem>
#include <system_error>

#include "core/config/AppConst.h"
#include "core/util/Debuger.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Value.h"
#include "engine/system/Files.h"
#include "resource/bundles/SandBoxResManager.h"
#include "update/download/DownloadManager.h"
#include "update/download/DownloadRecord.h"
#include "update/version/AllVerCheck.h"
#include "update/version/HotFixVerCheck.h"

namespace game {

namespace fs = std::filesystem;

namespace {

std::string Folder() { return AppConst::LocalDownPath() + AppConst::HotFixDir; }

/// Holds the version of a complete update until it is in place.
std::string CompleteFile() { return AppConst::LocalDownPath() + "complete_update.txt"; }

struct Waiting {
    std::string file;
    std::string bundle;
    std::string hash;
};

std::vector<Waiting> FindAll() {
    std::vector<Waiting> found;
    std::error_code ignored;  // there may be no such folder
    for (fs::recursive_directory_iterator it(Folder(), ignored), end; it != end;
         it.increment(ignored)) {
        const std::string file = it->path().string();
        if (!it->is_regular_file(ignored) || file.ends_with(DownloadManager::TEMP_DOWN_NAME)) {
            continue;
        }
        const std::size_t start = Folder().size();
        const std::size_t dot = file.rfind('.');
        found.push_back({file, file.substr(start, dot - start), file.substr(dot + 1)});
    }
    return found;
}

/// Has all that was moved on the disk under its new name.
void SyncFolders() {
    engine::SyncFile(AppConst::LoaclDataPath());
    const std::string bundles = AppConst::hotFixBundlePath();
    if (!QFileUtils::ExistsDir(bundles)) return;
    engine::SyncFile(bundles);
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(bundles)) {
        if (entry.is_directory()) engine::SyncFile(entry.path().string());
    }
}

/// Returns false or throws when something cannot be written.
bool MoveIntoPlace(std::int32_t version) {
    const std::vector<Waiting> bundles = FindAll();
    std::vector<std::string> paths;
    std::string lines;
    for (const Waiting& each : bundles) {
        paths.push_back(each.bundle);
        lines += fmt::format("{0}|{1}\n", each.bundle, each.hash);
    }
    // Listed first: whatever is moved is no longer found by the next try.
    if (!lines.empty() && !DownloadRecord::Append(DownloadRecord::Path(), lines)) return false;
    SandBoxResManager& downloads = SandBoxResManager::Instance();
    if (!downloads.Add(paths) || !downloads.Flush()) return false;
    for (const Waiting& each : bundles) {
        const std::string target = AppConst::hotFixBundlePath() + each.bundle;
        QFileUtils::CreateDir(target.substr(0, target.rfind('/')));
        fs::rename(each.file, target);
    }
    if (QFileUtils::Exists(HotFixVerCheck::DownTableFile())) {
        fs::rename(HotFixVerCheck::DownTableFile(), HotFixVerCheck::LocalTableFile());
    }
    SyncFolders();  // or the version could outlive a power loss, and what belongs to it not
    AllVerCheck::SaveUpdateVersion(version);
    ZipIDConfig& packs = ZipIDConfig::Instance();
    if (packs.MaxZipID() < ZipIDConfig::NECESSARY_ZIP_ID) {
        packs.SaveMaxZipID(ZipIDConfig::NECESSARY_ZIP_ID);  // it has come along
    }
    PendingUpdate::Drop();
    return true;
}

}  // namespace

std::string PendingUpdate::FileOf(const std::string& bundlePath, const std::string& hash) {
    return Folder() + bundlePath + "." + hash;
}

bool PendingUpdate::DropOutdated(const HotFixFileTableInfo& table) {
    bool isClean = true;
    for (const Waiting& each : FindAll()) {
        const auto* listed = table.Find(each.bundle);
        if (listed != nullptr && listed->hash == each.hash) continue;
        std::error_code error;
        fs::remove(each.file, error);
        if (!error) continue;
        Debuger::LogErrorFormat("cannot delete {0}: {1}", each.file, error.message());
        isClean = false;
    }
    return isClean;
}

ZipIDConfig::DiffList PendingUpdate::Missing(const std::vector<std::string>& list,
                                             const HotFixFileTableInfo& table) {
    ZipIDConfig::DiffList missing;
    for (const std::string& path : list) {
        if (QFileUtils::Exists(FileOf(path, table.GetHashMD5(path)))) continue;
        missing.bundles.push_back(path);
        missing.bytes += table.GetMemory(path);
    }
    return missing;
}

bool PendingUpdate::Install(const HotFixFileTableInfo& table, std::int32_t version) {
    try {
        if (!QFileUtils::Exists(CompleteFile())) {
            if (!DropOutdated(table)) return false;
            engine::SyncFile(HotFixVerCheck::DownTableFile());
            engine::WriteFile(CompleteFile(), std::to_string(version));
        }
    } catch (const std::exception& e) {
        Debuger::LogError(e);
        return false;
    }
    return FinishInstall();
}

bool PendingUpdate::FinishInstall() {
    const auto text = engine::ReadFile(CompleteFile());
    if (!text) return true;
    try {
        return MoveIntoPlace(engine::ParseInt(text->View()).value_or(-1));
    } catch (const std::exception& e) {
        Debuger::LogError(e);
        return false;
    }
}

void PendingUpdate::Drop() {
    QFileUtils::DeleteFile(CompleteFile());
    std::error_code ignored;  // what stays is known by its name
    fs::remove_all(Folder(), ignored);
}

}  // namespace game
