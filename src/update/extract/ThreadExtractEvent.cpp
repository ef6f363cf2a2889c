#include "update/extract/ThreadExtractEvent.h"

#include <mutex>
#include <utility>

#include "core/config/AppConst.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/util/QFileUtils.h"
#include "core/util/StreamZip.h"
#include "engine/system/Files.h"
#include "resource/bundles/SandBoxResManager.h"

namespace game {

using Helper = ThreadExtractEventHelper;

bool ThreadExtractEvent::OnUpdate() {
    Helper& helper = Helper::Instance();
    archive_ = helper.GetZipInfo();
    if (!archive_) return false;
    for (engine::ByteReader reader(archive_->bytes); reader.Left() > 0;) {
        StreamZip::Entry entry = StreamZip::ReadEntry(reader);
        const std::string bytes = StreamZip::Unzip(entry.packed);
        const std::string file = AppConst::hotFixBundlePath() + entry.name;
        {
            const std::lock_guard lock(ThreadManager::FileLock);
            QFileUtils::CreateDir(file.substr(0, file.rfind('/')));
            engine::WriteFile(file, bytes);
        }
        helper.AddWrittenFile(std::move(entry.name));
    }
    archive_.reset();
    helper.SetCompOneZipExtract();
    return true;
}

void ThreadExtractEvent::Reset() {
    if (archive_) Helper::Instance().SetFailed(std::exchange(archive_, nullptr)->url);
}

void Helper::AddEvent(std::shared_ptr<DownloadInfo> info) {
    const std::lock_guard lock(lockObject);
    waiting_.push_back(std::move(info));
}

void Helper::Remove() {
    BaseThreadEventHelper::Remove();
    const std::lock_guard lock(lockObject);
    waiting_.clear();
    done_ = {};
}

std::shared_ptr<DownloadInfo> Helper::GetZipInfo() {
    const std::lock_guard lock(lockObject);
    if (waiting_.empty()) return nullptr;
    auto info = std::move(waiting_.front());
    waiting_.pop_front();
    return info;
}

void Helper::AddWrittenFile(std::string bundle) {
    const std::lock_guard lock(lockObject);
    done_.bundles.push_back(std::move(bundle));
}

void Helper::SetCompOneZipExtract() {
    const std::lock_guard lock(lockObject);
    ++done_.archives;
}

void Helper::SetFailed(const std::string& archive) {
    const std::lock_guard lock(lockObject);
    done_.failedArchive = archive;
}

bool Helper::OnUpdateCheck() {
    std::unique_lock lock(lockObject);
    Done done = std::exchange(done_, {});
    lock.unlock();
    if (!SandBoxResManager::Instance().Add(done.bundles)) {
        done.failedArchive = SandBoxResManager::FILE_PATH();
    }
    EventManager& bus = EventManager::Instance();
    if (!done.failedArchive.empty()) {
        bus.SendEvent(EventNameDefine::EVENT_HOT_FIX_DOWNLOAD_FAIL, done.failedArchive);
        return true;
    }
    if (!done.bundles.empty()) {
        bus.SendEvent(EventNameDefine::EVENT_HOT_FIX_WRITE_FILE_NOTIFY, done.bundles.size());
    }
    if (done.archives > 0) {
        bus.SendEvent(EventNameDefine::EVENT_HOT_FIX_COMP_ONE_EXTRACT, done.archives);
    }
    return true;
}

}  // namespace game
