#include "update/packs/CheckDownExResManager.h"

#include <memory>
#include <utility>

#include "core/config/AppConst.h"
#include "core/config/GameConfig.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "net/messages/LoginMessages.h"
#include "net/messages/MessageFields.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/tables/ExResTableManager.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "ui/framework/windows/UIMgr.h"
#include "ui/framework/windows/UINameEnum.h"
#include "update/download/DownloadManager.h"
#include "update/packs/SilentDownloadManager.h"

namespace game {

namespace {

constexpr char kOwner[] = "CheckDownExResManager";

}  // namespace

void CheckDownExResManager::Check(std::int64_t pid, std::int32_t level) {
    waiting_ = 0;  // the character that waited has left
    ExResTableManager& extras = ExResTableManager::Instance();
    const auto& table = HotFixFileTableManager::Instance().LocalInfo();
    if (GameConfig::Instance().PackageType() != ePackageType::first || !table ||
        level < extras.GetLimit()) {
        return EnterGame(pid);
    }
    std::vector<std::string>& list = extras.GetAllExResList();
    std::erase_if(list, [&](const std::string& path) {
        if (table->IsContainBundle(path)) return SandBoxResManager::Instance().IsContains(path);
        Debuger::LogErrorFormat("hotfix无数据：{0}", path);
        return true;
    });
    if (list.empty()) return EnterGame(pid);
    std::int64_t bytes = 0;
    for (const std::string& path : list) bytes += table->GetMemory(path);
    BeginDownExRes(pid, list, bytes);
}

void CheckDownExResManager::BeginDownExRes(std::int64_t pid, const std::vector<std::string>& list,
                                           std::int64_t bytes) {
    waiting_ = pid;
    DownloadManager& downloads = DownloadManager::Instance();
    downloads.SetAttriData({});
    downloads.Execute({HotFixFileTableManager::Instance().LocalInfo(), AppConst::SilentUrl}, list,
                      eZipFileDownloadType::exres,
                      engine::Action::To<&CheckDownExResManager::CompDown>(this), 1);
    UIMgr::Instance().PushUIEx(UINameEnum::DownExResLuaPanel, UIWindowShowMode::HideOther,
                               std::make_shared<engine::ValueList>(engine::ValueList{
                                   static_cast<std::int32_t>(list.size()), bytes}));
    EventManager::Instance().RegistEvent(
        EventNameDefine::EVENT_HOT_FIX_DOWN_CHANGE, kOwner,
        EventHandler2::To<&CheckDownExResManager::UpdateProgress>(this));
    EventConnLua::Instance().RegistEvent(
        EventNameDefine::EVENT_LOGOUT_GAME, kOwner,
        EventConnLuaHandler::To<&CheckDownExResManager::OnLogout>(this));
}

void CheckDownExResManager::UpdateProgress(std::int64_t nCurFileNum, std::int64_t nCompBytes) {
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetLong(nCurFileNum).SetLong(nCompBytes);
    bus.SendEvent(EventNameDefine::EVENT_EXRES_DOWNLOAD_PROGRESS);
}

void CheckDownExResManager::CompDown() {
    EventManager::Instance().RemoveEvent(
        EventNameDefine::EVENT_HOT_FIX_DOWN_CHANGE, kOwner,
        EventHandler2::To<&CheckDownExResManager::UpdateProgress>(this));
    if (waiting_ != 0) EnterGame(std::exchange(waiting_, 0));
    SilentDownloadManager::Instance().Execute();
}

/// The download continues, but its end must not affect the next session.
void CheckDownExResManager::OnLogout(const DataPacket::Pointer&) { waiting_ = 0; }

void CheckDownExResManager::EnterGame(std::int64_t pid) { Send(MsgEnterGameRequest{.pid = pid}); }

}  // namespace game
