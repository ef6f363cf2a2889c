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
#include "update/packs/CheckNecessaryManager.h"
#include "update/version/CheckHotFixManager.h"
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
    if (source_.address.empty()) {
        return StartupMsgBox::Tell(StartupMsgBox::kNotRepairedYet,
                                   Action::To<&ExecuteHotFixManager::End>(this));
    }
    StartupProgressPanel::ShowWnd(eStartupPanelType::HotFix,
                                  static_cast<int>(missing_.bundles.size()), missing_.bytes,
                                  Action::To<&ExecuteHotFixManager::ExecuteDown>(this));
}

void ExecuteHotFixManager::ExecuteDown() {
    DownloadManager::Settings settings{.saveTagDownFile = DownloadRecord::Path(),
                                       .isNeedCompareBytes = true,
                                       .isRepair = !source_.isForUpdate};
    if (source_.isForUpdate) {
        settings.startOver = Action::To<&ExecuteHotFixManager::StartOver>(this);
    }
    DownloadManager& downloads = DownloadManager::Instance();
    downloads.SetAttriData(std::move(settings));
    downloads.Execute(source_, missing_.bundles, eZipFileDownloadType::hotfix,
                      Action::To<&ExecuteHotFixManager::CompHotfix>(this), 1);
}

void ExecuteHotFixManager::StartOver() {
    HotFixVerCheck::Instance().StartOver();
    // The necessary pack may be another one now.
    CheckNecessaryManager::Instance().Await(Action::To<&ExecuteHotFixManager::AwaitCheck>(this));
}

void ExecuteHotFixManager::AwaitCheck() {
    CheckHotFixManager::Instance().Await(Action::To<&ExecuteHotFixManager::Execute>(this));
}

void ExecuteHotFixManager::CompHotfix() {
    ConnectAMS::DestroyWnd();
    source_.isForUpdate ? InstallUpdate() : EndRepair();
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

void ExecuteHotFixManager::EndRepair() {
    const DownloadManager& downloads = DownloadManager::Instance();
    // What may still come is due at the next start.
    if (!DownloadFailManager::Instance().SetFailFileList(downloads.Late())) {
        return StartupMsgBox::AskToRetry(StartupMsgBox::kCannotWrite,
                                         Action::To<&ExecuteHotFixManager::EndRepair>(this));
    }
    if (downloads.Lost().empty() && downloads.Late().empty()) return End();
    StartupMsgBox::Tell(
        downloads.Lost().empty() ? StartupMsgBox::kNotRepairedYet : StartupMsgBox::kNotRepaired,
        Action::To<&ExecuteHotFixManager::End>(this));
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
