#include "update/packs/CheckNecessaryManager.h"

#include <fmt/format.h>

#include <utility>

#include "core/config/AppConst.h"
#include "core/config/GameConfig.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "net/web/HttpMsgUtils.h"
#include "resource/bundles/ZipIDConfig.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "update/chain/StartupProgressPanel.h"
#include "update/download/DownloadManager.h"
#include "update/download/PendingUpdate.h"
#include "update/version/CheckHotFixManager.h"
#include "update/version/HotFixVerCheck.h"

namespace game {

using engine::Action;

namespace {

constexpr int kNecessaryPack = ZipIDConfig::NECESSARY_ZIP_ID;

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
    Await(Action::Closure(
        [] { EventManager::Instance().SendEvent(EventNameDefine::EVENT_ZIP_COMP); }));
}

void CheckNecessaryManager::Await(Action whenOver) {
    const int applied = ZipIDConfig::Instance().MaxZipID();
    if (GameConfig::Instance().PackageType() == ePackageType::first) {
        Debuger::PrintLog(fmt::format("当前ZipID={0}", applied));
    }
    if (applied >= kNecessaryPack) return whenOver();
    whenOver_ = std::move(whenOver);
    // What the pack holds depends on whether there is an update.
    CheckHotFixManager::Instance().Await(Action::To<&CheckNecessaryManager::Execute>(this));
}

void CheckNecessaryManager::Execute() {
    const HotFixFileTableManager& tables = HotFixFileTableManager::Instance();
    const bool isUpdate = HotFixVerCheck::Instance().WasCompared();
    const DownloadManager::Source source{isUpdate ? tables.DownInfo() : tables.LocalInfo(),
                                         AppConst::SilentUrl, isUpdate};
    ZipIDConfig::DiffList diff = MissingBundles();
    if (isUpdate) diff = PendingUpdate::Missing(diff.bundles, *source.table);
    if (diff.bundles.empty()) return CompHotfix();
    isDownloading_ = true;
    StartupProgressPanel::ShowWnd(eStartupPanelType::Necessary,
                                  static_cast<int>(diff.bundles.size()), diff.bytes, nullptr);
    HttpMsgUtils::BuryingPoint(BuryingPontType::BeginMustDownloadPack);
    DownloadManager& downloads = DownloadManager::Instance();
    DownloadManager::Settings settings;
    if (isUpdate) settings.startOver = Action::To<&CheckNecessaryManager::StartOver>(this);
    downloads.SetAttriData(std::move(settings));
    downloads.Execute(source, diff.bundles, eZipFileDownloadType::necessary,
                      Action::To<&CheckNecessaryManager::CompHotfix>(this), 1);
}

void CheckNecessaryManager::StartOver() {
    HotFixVerCheck::Instance().StartOver();
    CheckHotFixManager::Instance().Await(Action::To<&CheckNecessaryManager::Execute>(this));
}

void CheckNecessaryManager::CompHotfix() {
    std::exchange(whenOver_, nullptr)();
    if (std::exchange(isDownloading_, false)) {
        HttpMsgUtils::BuryingPoint(BuryingPontType::FinishMustDownloadPack);
    }
    // That of an update is put in place with it.
    if (!HotFixVerCheck::Instance().WasCompared()) {
        ZipIDConfig::Instance().SaveMaxZipID(kNecessaryPack);
    }
}

}  // namespace game
