#include "update/packs/CheckNecessaryManager.h"

#include <fmt/format.h>

#include <utility>

#include "core/config/GameConfig.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Updater.h"
#include "core/util/Debuger.h"
#include "net/web/HttpMsgUtils.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/bundles/ZipIDConfig.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "update/chain/StartupProgressPanel.h"
#include "update/download/DownloadManager.h"
#include "update/download/DownloadRecord.h"
#include "update/version/HotFixVerCheck.h"

namespace game {

using engine::Action;

namespace {

constexpr char kUpdate[] = "CheckNecessaryManager";
constexpr int kNecessaryPack = 1;

/// Whether it is known what the pack holds, and what of it is here.
bool AreListsLoaded() {
    const HotFixVerCheck& check = HotFixVerCheck::Instance();
    return SandBoxResManager::Instance().IsCompParse() &&
           (check.loadSvrHotver || (check.isCompCompare && check.loadlLocalHotVer));
}

ZipIDConfig::DiffList MissingBundles() {
    ZipIDConfig::DiffList diff = ZipIDConfig::Instance().GetDiffList(kNecessaryPack);
    const HotFixFileTableManager& tables = HotFixFileTableManager::Instance();
    const auto& server = tables.DownInfo();
    const auto* old = tables.LocalInfo() ? tables.LocalInfo()->GetZipList(kNecessaryPack) : nullptr;
    if (!server || old == nullptr) return diff;
    // Newer packages bring these along, but this one does not.
    for (const std::string& path : *old) {
        if (server->GetZipID(path) != 0) continue;
        diff.bundles.push_back(path);
        diff.bytes += server->GetMemory(path);
    }
    return diff;
}

}  // namespace

void CheckNecessaryManager::Check() {
    const int applied = ZipIDConfig::Instance().MaxZipID();
    if (GameConfig::Instance().PackageType() == ePackageType::first) {
        Debuger::PrintLog(fmt::format("当前ZipID={0}", applied), true, false);
    }
    if (applied >= kNecessaryPack) {
        EventManager::Instance().SendEvent(EventNameDefine::EVENT_ZIP_COMP);
    } else if (AreListsLoaded()) {
        Execute();
    } else {
        Updater::Instance().AddUpdate(kUpdate, Action::To<&CheckNecessaryManager::OnUpdate>(this));
    }
}

void CheckNecessaryManager::OnUpdate() {
    if (!AreListsLoaded()) return;
    Updater::Instance().RemoveUpdate(kUpdate, Action::To<&CheckNecessaryManager::OnUpdate>(this));
    Execute();
}

void CheckNecessaryManager::Execute() {
    const ZipIDConfig::DiffList diff = MissingBundles();
    if (diff.bundles.empty()) return CompHotfix();
    isDownloading_ = true;
    StartupProgressPanel::ShowWnd(eStartupPanelType::Necessary,
                                  static_cast<int>(diff.bundles.size()), diff.bytes, nullptr);
    HttpMsgUtils::BuryingPoint(BuryingPontType::BeginMustDownloadPack);
    DownloadManager& downloads = DownloadManager::Instance();
    // They may be of an update that is withdrawn before it is finished; the record then tells.
    downloads.SetAttriData({.saveTagDownFile = DownloadRecord::Path()});
    downloads.Execute(diff.bundles, eZipFileDownloadType::necessary,
                      Action::To<&CheckNecessaryManager::CompHotfix>(this), 1);
}

void CheckNecessaryManager::CompHotfix() {
    EventManager::Instance().SendEvent(EventNameDefine::EVENT_ZIP_COMP);
    if (std::exchange(isDownloading_, false)) {
        HttpMsgUtils::BuryingPoint(BuryingPontType::FinishMustDownloadPack);
    }
    ZipIDConfig::Instance().SaveMaxZipID(kNecessaryPack);
}

}  // namespace game
