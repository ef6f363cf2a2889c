#include "update/version/HotFixVerCheck.h"

#include <fmt/format.h>

#include <cstddef>
#include <string_view>
#include <utility>

#include "core/config/AppConst.h"
#include "core/config/GameConfig.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/frame/Coroutine_Runner.h"
#include "core/util/Debuger.h"
#include "core/util/QFileUtils.h"
#include "engine/system/Files.h"
#include "engine/system/WebRequest.h"
#include "platform/SdkManager.h"
#include "resource/bundles/BundleFile.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/bundles/ZipIDConfig.h"
#include "resource/tables/HotFixFileTableManager.h"
#include "ui/screens/LoginLanguageTableManager.h"
#include "update/chain/StartupMsgBox.h"
#include "update/download/DownloadFailManager.h"
#include "update/download/ThreadHotFixCompareEvent.h"
#include "update/download/TransferStatus.h"
#include "update/version/AllVerCheck.h"

namespace game {

namespace {

constexpr int kFailuresToTell = 3;

void ToLogFile(const std::string& text) { Debuger::PrintLog(text, true, false); }

/// Where the server's table is kept until the update is finished.
std::string DownHotfixVerFile() {
    return AppConst::LocalDownPath() + AppConst::HotFixFileName + AppConst::ExtName;
}

std::string TableAddress(eAllVer type) {
    switch (type) {
        case eAllVer::local:
            return AppConst::GetWWWLoadPath(AppConst::LoaclDataPath() + AppConst::HotFixFileName,
                                            false);
        case eAllVer::server:
            return AppConst::GetWWWLoadPath(AppConst::LocalDownPath() + AppConst::HotFixFileName,
                                            false);
        case eAllVer::zip:
            break;
    }
    return AppConst::GetWWWLoadPath(AppConst::streamingPath() + AppConst::HotFixFileName, true);
}

std::string Filled(std::string text, std::string_view gap, std::string_view value) {
    const std::size_t place = text.find(gap);
    return place != std::string::npos ? text.replace(place, gap.size(), value) : text;
}

/// Takes the server's table if it is one.
TransferStatus Keep(const engine::WebAnswer& answer) {
    if (answer.failure != engine::WebFailure::None) return StatusOf(answer.failure);
    try {
        QFileUtils::CreateDir(AppConst::LocalDownPath());
        engine::WriteFile(DownHotfixVerFile(), answer.bytes);
        if (engine::Bundle* bundle = BundleFile::Named(DownHotfixVerFile()).Open()) {
            bundle->Unload(true);
            return TransferStatus::Success;
        }
    } catch (const std::exception& e) {
        Debuger::LogError(e);
    }
    return TransferStatus::PipelineFailure;
}

}  // namespace

std::int32_t HotFixVerCheck::CurStep() {
    constexpr std::int32_t kPhase = 5;
    return kPhase * (loadlLocalHotVer + isDown_ + loadSvrHotver + isCompCompare);
}

// ---- tables ----

void HotFixVerCheck::PreLoadZipData() {
    const VerCheck& versions = VerCheck::Instance();
    // The local version is known only where there is a table.
    if (versions.GetVersion(eAllVer::zip) < versions.GetVersion(eAllVer::local)) return;
    Load(eAllVer::zip);
}

void HotFixVerCheck::PreLoadLocalData() {
    const VerCheck& versions = VerCheck::Instance();
    const bool isLocalNewer =
        versions.GetVersion(eAllVer::local) > versions.GetVersion(eAllVer::zip);
    Load(isLocalNewer ? eAllVer::local : eAllVer::zip);
}

void HotFixVerCheck::Load(eAllVer type) {
    if (!setAready_.insert(type).second) return;
    queLoad_.push_back(type);
    ExecuteLoad();
}

void HotFixVerCheck::ExecuteLoad() {
    if (queLoad_.empty() || isloading_) return;
    curType_ = queLoad_.front();
    queLoad_.pop_front();
    isloading_ = true;
    if (curType_ == eAllVer::zip && GameConfig::Instance().PackageType() == ePackageType::small) {
        LocalInitComp();  // it has none
        return;
    }
    HotFixFileTableManager::Instance().ThreadInit(
        engine::Action::To<&HotFixVerCheck::LocalInitComp>(this), true, TableAddress(curType_));
}

void HotFixVerCheck::LocalInitComp() {
    isloading_ = false;
    if (curType_ == eAllVer::server) {
        ToLogFile("服务器版本Hotfix加载完了");
        loadSvrHotver = true;
    } else {
        ToLogFile("本地版本Hotfix加载完了");
        loadlLocalHotVer = true;
        if (tagNoCompare_) CountFail();
        EventManager& bus = EventManager::Instance();
        bus.SendEvent(EventNameDefine::EVENT_HOT_FIX_INIT_LOCAL_VER_COMP);
        bus.SendEvent(EventNameDefine::EVENT_LOGO_COMP);
    }
    CheckCompLoadLS();
    ExecuteLoad();
}

// ---- the server's table ----

void HotFixVerCheck::PrepositionCompareVer() {
    const VerCheck& versions = VerCheck::Instance();
    if (versions.InstalledVersion() >= versions.GetVersion(eAllVer::server)) {
        SetCompCompare(false);
        return;
    }
    QFileUtils::DeleteFile(DownHotfixVerFile());
    Coroutine_Runner::Instance->StartRoutine(Down());
}

engine::Routine HotFixVerCheck::Down() {
    ToLogFile("开始下载HotFixVer.ver文件");
    const std::string address = AppConst::HotFixUrl + AppConst::HotFixFileName + AppConst::ExtName;
    for (int failures = 1;; ++failures) {
        const auto request = engine::WebRequest::Start(engine::WebCall::Get(address));
        co_await request->Done();
        const TransferStatus status = Keep(request->Answer());
        if (status == TransferStatus::Success) break;
        Debuger::LogErrorFormat("下载{}失败，错误码：{}", address, NameOf(status));
        if (failures % kFailuresToTell == 0) TellFailure(address, status);
        co_await engine::Wait::Until([] { return !StartupMsgBox::IsShow(); });
        co_await engine::Wait::Seconds(1);
    }
    ToLogFile("下载HotFix文件成功!");
    isDown_ = true;
    Load(eAllVer::server);
}

void HotFixVerCheck::TellFailure(const std::string& address, TransferStatus status) {
    StartupMsgBox* box = StartupMsgBox::ShowWnd(eStartupMsgBoxBtnType::Both);
    if (box == nullptr) return;
    const LoginLanguageTableManager& texts = LoginLanguageTableManager::Instance();
    box->SetBtnName(texts.Get(35), texts.Get(3));
    if (AppConst::IsReleaseFlag) {
        const auto code = std::to_string(static_cast<int>(status));
        box->SetContent(Filled(texts.Get(36), "{0}", code));
    } else {
        const std::string text = Filled(texts.Get(34), "{0}", address);
        box->SetContent(Filled(text, "{1}", NameOf(status)));
        box->SetContentAlingnment(engine::TextAnchor::UpperLeft);
    }
    box->SetAction(nullptr, engine::Action::To<&SdkManager::ExitReq>(&SdkManager::Instance()));
}

// ---- comparing ----

void HotFixVerCheck::CheckCompLoadLS() {
    if (!loadSvrHotver || !loadlLocalHotVer) return;
    if (SandBoxResManager::Instance().IsCompParse()) {
        CompareHash();
    } else {
        EventManager::Instance().RegistEvent(EventNameDefine::EVENT_PARSE_SAND_BOX_FILE,
                                             "HotFixVerCheck",
                                             EventHandler::To<&HotFixVerCheck::CompareHash>(this));
    }
}

void HotFixVerCheck::CompareHash() {
    EventManager::Instance().RemoveEvent(EventNameDefine::EVENT_PARSE_SAND_BOX_FILE,
                                         "HotFixVerCheck",
                                         EventHandler::To<&HotFixVerCheck::CompareHash>(this));
    ToLogFile("开始线程比较Hotfix的本地和服务器数据差异");
    const HotFixFileTableManager& tables = HotFixFileTableManager::Instance();
    if (!tables.DownInfo() || tables.DownInfo()->ZipData().empty()) {
        SetCompCompare(false);
        return;
    }
    auto& compare = ThreadHotFixCompareEventHelper::Instance();
    compare.AddCompData(
        {tables.LocalInfo(), tables.DownInfo(), ZipIDConfig::Instance().MaxZipID(),
         SandBoxResManager::Instance().GetAllData()},
        ThreadHotFixCompareEventHelper::CallBack::To<&HotFixVerCheck::CompCompareHash>(this));
    compare.Register();
}

void HotFixVerCheck::CompCompareHash(const std::vector<std::string>& list, std::int64_t bytes) {
    if (isCompCompare) return;
    diffList = list;
    diffBytes = bytes;
    isCompCompare = true;
    ToLogFile(fmt::format("Hotfix的本地和服务器数据差异比较完成：差异数量：{},差异字节大小：{}",
                          diffList.size(), diffBytes));
}

void HotFixVerCheck::SetCompCompare(bool isForce) {
    if (!isForce) {
        listFail_ = DownloadFailManager::Instance().GetFailFileList();
        if (!listFail_.empty()) {
            loadlLocalHotVer ? CountFail() : void(tagNoCompare_ = true);
            return;
        }
    }
    isCompCompare = true;
}

void HotFixVerCheck::CountFail() {
    if (const auto& local = HotFixFileTableManager::Instance().LocalInfo()) {
        for (const std::string& path : listFail_) {
            if (!local->IsContainBundle(path)) continue;
            diffList.push_back(path);
            diffBytes += local->GetMemory(path);
        }
    }
    isCompCompare = true;
}

}  // namespace game
