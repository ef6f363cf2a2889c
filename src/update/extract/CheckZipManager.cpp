#include "update/extract/CheckZipManager.h"

#include <memory>
#include <vector>

#include "core/config/AppConst.h"
#include "core/config/GameConfig.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/bundles/ZipIDConfig.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "update/chain/StartupProgressPanel.h"
#include "update/extract/UnzipManager.h"
#include "update/extract/WWWManager.h"
#include "update/version/AllVerCheck.h"
#include "update/version/HotFixVerCheck.h"
#include "update/version/VerCheck.h"

namespace game {

namespace {

using Event = EventNameDefine;

constexpr char kOwner[] = "CheckZipManager";
constexpr int kWorkers = 5;

/// `path` leads from the package's folder, and from the data folder.
void Copy(const std::string& path) {
    WWWManager::Instance().AddEvent(std::make_shared<DownloadInfo>(
        AppConst::streamingPath() + path, AppConst::LoaclDataPath() + path, -1));
}

}  // namespace

void CheckZipManager::Check() {
    if (HotFixVerCheck::Instance().loadlLocalHotVer) return BeginCheck();
    EventManager::Instance().RegistEvent(Event::EVENT_HOT_FIX_INIT_LOCAL_VER_COMP, kOwner,
                                         EventHandler::To<&CheckZipManager::BeginCheck>(this));
}

void CheckZipManager::BeginCheck() {
    EventManager::Instance().RemoveEvent(Event::EVENT_HOT_FIX_INIT_LOCAL_VER_COMP, kOwner,
                                         EventHandler::To<&CheckZipManager::BeginCheck>(this));
    const VerCheck& versions = VerCheck::Instance();
    if (versions.GetVersion(eAllVer::zip) <= versions.GetVersion(eAllVer::local)) return End();
    if (GameConfig::Instance().PackageType() != ePackageType::small) return ExecuteZipByWWW();
    AllVerCheck::Instance().SaveLocalVer();
    End();
}

// ---- file by file ----

void CheckZipManager::ExecuteZipByWWW() {
    StartupProgressPanel::ShowWnd(eStartupPanelType::Necessary);
    Listen(true);
    isFromArchives_ = false;
    const auto& table = HotFixFileTableManager::Instance().LocalInfo();
    const auto* bundles = table ? table->GetZipList(0) : nullptr;
    if (bundles == nullptr) return CopyTable();
    type_ = eZipType::AllFile;
    totalFiles_ = static_cast<std::int64_t>(bundles->size());
    doneFiles_ = 0;
    for (const std::string& bundle : *bundles) Copy(AppConst::HotFixDir + bundle);
}

void CheckZipManager::DownLoading(const std::string& file) {
    if (type_ == eZipType::VerFile) {
        if (isFromArchives_) ZipIDConfig::Instance().SaveMaxZipID(0);
        AllVerCheck::Instance().SaveLocalVer();
        return End();
    }
    if (!SandBoxResManager::Instance().Add({file.substr(AppConst::hotFixBundlePath().size())})) {
        return Fail(SandBoxResManager::FILE_PATH());
    }
    EventManager::Instance().SendEvent(Event::EVENT_STARTUP_PROGRESS_CHANGE, ++doneFiles_,
                                       totalFiles_);
    if (doneFiles_ >= totalFiles_) CopyTable();
}

// ---- from archives ----

void CheckZipManager::ExecuteZipBy7lzip() {
    StartupProgressPanel::ShowWnd(eStartupPanelType::Necessary);
    Listen(true);
    isFromArchives_ = true;
    type_ = eZipType::AllFile;
    UnzipManager::Instance().Unzip(AppConst::streamingPath() + "0", kWorkers);
}

void CheckZipManager::GetZipConfigHandle(std::int64_t zipNum, std::int64_t fileNum) {
    totalFiles_ = fileNum;
    doneFiles_ = 0;
    archivesLeft_ = zipNum;
    CompOneExtractHandle(0);
}

void CheckZipManager::WriteFileNotifyHandle(std::int64_t num) {
    doneFiles_ += num;
    EventManager::Instance().SendEvent(Event::EVENT_STARTUP_PROGRESS_CHANGE, doneFiles_,
                                       totalFiles_);
}

void CheckZipManager::CompOneExtractHandle(std::int64_t num) {
    for (std::int64_t i = 0; i < num; ++i) UnzipManager::Instance().BeginDownloadZip();
    archivesLeft_ -= num;
    if (archivesLeft_ > 0) return;
    if (doneFiles_ < totalFiles_) return Fail("the archives hold too few files");
    UnzipManager::Instance().Close();
    CopyTable();
}

// ---- the end ----

void CheckZipManager::CopyTable() {
    type_ = eZipType::VerFile;
    Copy(std::string(AppConst::HotFixFileName) + AppConst::ExtName);
}

void CheckZipManager::Fail(const std::string& file) {
    Debuger::LogErrorFormat("the package was not extracted: {0}", file);
    if (isFromArchives_) UnzipManager::Instance().Close();
    End();
}

void CheckZipManager::End() {
    type_ = eZipType::None;
    Listen(false);
    WWWManager::Instance().DropWaiting();
    WWWManager::Instance().Close();
    EventManager::Instance().SendEvent(Event::EVENT_ZIP_COMP);
}

void CheckZipManager::Listen(bool isOn) {
    const auto set = [isOn](int event, const auto& handler) {
        EventManager& bus = EventManager::Instance();
        isOn ? bus.RegistEvent(event, kOwner, handler) : bus.RemoveEvent(event, kOwner, handler);
    };
    set(Event::EVENT_HOT_FIX_DOWNLOAD_COMP, EventHandler7::To<&CheckZipManager::DownLoading>(this));
    set(Event::EVENT_HOT_FIX_DOWNLOAD_FAIL, EventHandler7::To<&CheckZipManager::Fail>(this));
    set(Event::EVENT_HOT_FIX_GET_CONFIG_INFO,
        EventHandler2::To<&CheckZipManager::GetZipConfigHandle>(this));
    set(Event::EVENT_HOT_FIX_WRITE_FILE_NOTIFY,
        EventHandler1::To<&CheckZipManager::WriteFileNotifyHandle>(this));
    set(Event::EVENT_HOT_FIX_COMP_ONE_EXTRACT,
        EventHandler1::To<&CheckZipManager::CompOneExtractHandle>(this));
}

}  // namespace game
