#include "update/download/ExecuteHotFixManager.h"

#include "core/config/AppConst.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "update/chain/StartupMsgBox.h"
#include "update/chain/StartupProgressPanel.h"
#include "update/download/DownloadFailManager.h"
#include "update/download/DownloadRecord.h"
#include "update/download/PendingUpdate.h"
#include "update/version/ConnectAMS.h"
#include "update/version/HotFixVerCheck.h"
#include "update/version/VerCheck.h"

namespace game {

using engine::Action;

void ExecuteHotFixManager::Execute() {
    const HotFixVerCheck& check = HotFixVerCheck::Instance();
    const HotFixFileTableManager& tables = HotFixFileTableManager::Instance();
    const bool isUpdate = check.WasCompared();
    source_ = {isUpdate ? tables.DownInfo() : tables.LocalInfo(), AppConst::HotFixUrl, isUpdate};
    missing_ = {check.diffList, check.diffBytes};
    if (isUpdate) {
        PendingUpdate::DropOutdated(*source_.table);  // now, since the new ones need the room
        missing_ = PendingUpdate::Missing(check.diffList, *source_.table);
    }
    if (missing_.bundles.empty()) return isUpdate ? InstallUpdate() : End();
    if (source_.address.empty()) return TellOfLosses();
    StartupProgressPanel::ShowWnd(eStartupPanelType::HotFix,
                                  static_cast<int>(missing_.bundles.size()), missing_.bytes,
                                  Action::To<&ExecuteHotFixManager::ExecuteDown>(this));
}

void ExecuteHotFixManager::ExecuteDown() {
    // The server may have gone on to another version than the one that is repaired here.
    constexpr int kTriesOfRepair = 3;
    DownloadManager::Settings settings{.saveTagDownFile = DownloadRecord::Path(),
                                       .isNeedCompareBytes = true};
    if (!source_.isForUpdate) settings.mostTries = kTriesOfRepair;
    DownloadManager& downloads = DownloadManager::Instance();
    downloads.SetAttriData(std::move(settings));
    downloads.Execute(source_, missing_.bundles, eZipFileDownloadType::hotfix,
                      Action::To<&ExecuteHotFixManager::CompHotfix>(this), 1);
}

void ExecuteHotFixManager::CompHotfix() {
    ConnectAMS::DestroyWnd();
    if (source_.isForUpdate) return InstallUpdate();
    DownloadFailManager::Instance().ClearFailFile();
    DownloadManager::Instance().HasGivenUp() ? TellOfLosses() : End();
}

void ExecuteHotFixManager::InstallUpdate() {
    const std::int32_t version = VerCheck::Instance().GetVersion(eAllVer::server);
    if (!PendingUpdate::Install(*source_.table, version)) {
        return StartupMsgBox::AskToRetry(StartupMsgBox::kCannotWrite,
                                         Action::To<&ExecuteHotFixManager::InstallUpdate>(this));
    }
    HotFixFileTableManager::Instance().ResetInfo();
    DownloadFailManager::Instance().ClearFailFile();
    End();
}

void ExecuteHotFixManager::TellOfLosses() {
    StartupMsgBox::Tell(StartupMsgBox::kNotRepaired, Action::To<&ExecuteHotFixManager::End>(this));
}

void ExecuteHotFixManager::End() {
    // After a repair, which has counted the files.
    if (!SandBoxResManager::Instance().ResetFile()) {
        return StartupMsgBox::AskToRetry(StartupMsgBox::kCannotWrite,
                                         Action::To<&ExecuteHotFixManager::End>(this));
    }
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_HOT_COMP);
}

}  // namespace game
