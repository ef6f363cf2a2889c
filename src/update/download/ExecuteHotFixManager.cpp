#include "update/download/ExecuteHotFixManager.h"

#include <exception>
#include <filesystem>

#include "core/config/AppConst.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "update/chain/StartupProgressPanel.h"
#include "update/download/DownloadFailManager.h"
#include "update/download/DownloadManager.h"
#include "update/download/DownloadRecord.h"
#include "update/version/AllVerCheck.h"
#include "update/version/ConnectAMS.h"
#include "update/version/HotFixVerCheck.h"

namespace game {

void ExecuteHotFixManager::Execute() {
    const HotFixVerCheck& check = HotFixVerCheck::Instance();
    if (check.diffList.empty()) {
        CopyFile();
        EventManager::Instance().SendEvent(EventNameDefine::EVENT_HOT_COMP);
        return;
    }
    StartupProgressPanel::ShowWnd(eStartupPanelType::HotFix,
                                  static_cast<int>(check.diffList.size()), check.diffBytes,
                                  engine::Action::To<&ExecuteHotFixManager::ExecuteDown>(this));
}

void ExecuteHotFixManager::ExecuteDown() {
    DownloadManager& downloads = DownloadManager::Instance();
    downloads.SetAttriData({.saveTagDownFile = DownloadRecord::Path(), .isNeedCompareBytes = true});
    downloads.Execute(HotFixVerCheck::Instance().diffList, eZipFileDownloadType::hotfix,
                      engine::Action::To<&ExecuteHotFixManager::CompHotfix>(this), 1);
}

void ExecuteHotFixManager::CompHotfix() {
    ConnectAMS::DestroyWnd();
    CopyFile();
    DownloadFailManager::Instance().ClearFailFile();
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_HOT_COMP);
}

void ExecuteHotFixManager::CopyFile() {
    // Without a comparison nobody knows whether the files are those of the server's table.
    if (!HotFixVerCheck::Instance().WasCompared()) return;
    try {
        if (SandBoxResManager::Instance().Flush()) {
            std::filesystem::rename(HotFixVerCheck::DownTableFile(),
                                    HotFixVerCheck::LocalTableFile());
            AllVerCheck::Instance().SaveSvrVer();
        }
    } catch (const std::exception& e) {
        Debuger::LogError(e);  // the bundles are there; the next start tries the rest again
    }
    HotFixFileTableManager::Instance().ResetInfo();
}

}  // namespace game
