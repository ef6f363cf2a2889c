#include "update/package/ApkVerCheck.h"

#include <fmt/format.h>

#include <string_view>

#include "core/config/AppConst.h"
#include "core/config/GameConfig.h"
#include "core/config/UpdateKey.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/time/TimeMgr.h"
#include "core/util/Debuger.h"
#include "core/util/QFileUtils.h"
#include "engine/base/Text.h"
#include "engine/system/Address.h"
#include "engine/system/Preferences.h"
#include "net/web/HttpManager.h"
#include "net/web/HttpMsgUtils.h"
#include "platform/SdkManager.h"
#include "platform/proxy/JsonObject.h"
#include "platform/services/BuryingPointMgr.h"
#include "update/download/FailureText.h"
#include "update/package/ThreadResumeBreakPointEventHelper.h"

namespace game {

using engine::Preferences;

namespace {

using Downloader = ThreadResumeBreakPointEventHelper;

constexpr char kSuccessKey[] = "ApkDownSuccess";
constexpr char kFileVersionKey[] = "ApkDownVer";  // of the package that the file belongs to
constexpr char kFileHashKey[] = "ApkDownHash";
constexpr char kOldVersionKey[] = "old_ver";
constexpr char kAskTimer[] = "DownSvrAllApkver";
constexpr float kRetrySeconds = 1;

int GameVersion() { return GameConfig::Instance().GetIntValue("game_ver"); }

int Number(const JsonObject& reply, const char* key) {
    return engine::ParseInt(reply.GetString(key)).value_or(0);
}

/// An installation may end the client without a word.
void Keep(const std::string& key, int value) {
    Preferences::SetInt(key, value);
    Preferences::Save();
}

/// False when the member is missing.
bool ReadRequired(const JsonObject& reply, const char* key, std::string& text) {
    if (reply.Get(key).IsNull()) return false;
    text = reply.GetString(key);
    return true;
}

std::string RewardsText(const engine::Value& list) {
    const auto* items = list.If<engine::Args>();
    if (items == nullptr) return {};
    std::string text;
    for (const engine::Value& value : **items) {
        if (!value.Is<std::shared_ptr<const engine::ValueMap>>()) continue;
        const JsonObject item = JsonObject{{"item", value}}.GetJsonObject("item");
        text += fmt::format("{}{},{},{}", text.empty() ? "" : "|", item.GetString("sid"),
                            item.GetString("cnt"), item.GetString("bind"));
    }
    return text;
}

}  // namespace

// ---- the check ----

void ApkVerCheck::InitAkpVer() {
    apkURL = description = isOn = rewards = mApkSavePath = AppConst::ApkURL = "";
    newApk = false;
    HttpManager& web = HttpManager::Instance();
    web.AddCallBack(HttpManager::CallBack::To<&ApkVerCheck::CompApkDown>(this));
    web.AddCallBack(HttpManager::CallBack::To<&ApkVerCheck::CompApkDownRewards>(this));
    BeginDown();
    GetLimitBytes();
}

void ApkVerCheck::BeginDown() {
    if (AppConst::IsNetworkReachable()) return CheckApkVer();
    const auto poll = TimeInterval::To<&ApkVerCheck::CheckNetworkReachable>(this);
    TimeMgr::Instance().AddTimeInterval(kAskTimer, TimerStruct::Every(kRetrySeconds, poll));
}

void ApkVerCheck::CheckNetworkReachable(const std::string& name, float /*time*/) {
    if (!AppConst::IsNetworkReachable()) return;
    TimeMgr::Instance().RmvTimeInterval(name);
    CheckApkVer();
}

void ApkVerCheck::CheckApkVer() { HttpMsgUtils::CheckApkVer(GameVersion()); }

void ApkVerCheck::CompApkDown(const std::shared_ptr<HttpEvent>& evt) {
    if (evt->m_type != HttpEventType::HET_CheckApkVer) return;
    const engine::WebAnswer& answer = evt->m_www->Answer();
    if (!answer.error.empty() && !AppConst::IsNetworkReachable()) return BeginDown();
    rewards.clear();
    Debuger::PrintLog("Apk版本服务器数据返回==》" + JsonObject::WithoutSecrets(answer.bytes));
    if (const JsonObject reply(answer.bytes); reply.IsObject()) Apply(reply);
}

void ApkVerCheck::Apply(const JsonObject& reply) {
    const int newest = Number(reply, "maximum_version_number");
    if (!ReadRequired(reply, "new_download_url", apkURL) ||
        !ReadRequired(reply, "update_content_description", description) ||
        !ReadRequired(reply, "ison", isOn)) {
        return;
    }
    isOn = std::string(engine::Trimmed(isOn));
    if (GetIsOn()) BuryingPointMgr::Instance().BeginCheck();

    if (!apkURL.empty() && GameVersion() < newest) newApk = true;
    if (newApk) {
        AppConst::ApkURL = apkURL;
        rewards = RewardsText(reply.Get("rewards"));
        sha256_ = engine::Lowered(engine::Trimmed(reply.GetString("new_download_sha256")));
        DropFileOfOtherVersion(newest);
    }
    if (Preferences::GetInt(kSuccessKey) == 1 && !GetApkFileExiste()) {
        Keep(kSuccessKey, 0);
        downState_ = eDownState::Not;
        OnDownloadingProgressHandle(0, 0, 1, 0);  // what has come is not of this one
    }
    if (reply.GetString("log_push") == "1") {
        Debuger::SetOnOff(true);
        Debuger::SetActionUpdown(Debuger::Upload::To<&HttpMsgUtils::ErrorLogUpdown>());
    }
}

// Two versions may have one file name. The old file must be neither continued nor installed.
void ApkVerCheck::DropFileOfOtherVersion(int version) {
    if (Preferences::GetInt(kFileVersionKey) == version &&
        Preferences::GetString(kFileHashKey) == sha256_) {
        return;
    }
    if (GetApkFileExiste()) QFileUtils::DeleteFile(mApkSavePath);
    Preferences::SetString(kFileHashKey, sha256_);
    SaveApkVer(kFileVersionKey, version);
}

void ApkVerCheck::CompApkDownRewards(const std::shared_ptr<HttpEvent>& evt) {
    if (evt->m_type != HttpEventType::HET_CheckApkReward) return;
    const std::string& body = evt->m_www->Answer().bytes;
    if (body.empty()) return;
    Debuger::PrintLog("和覆载安装领取奖励后台回复===>" + JsonObject::WithoutSecrets(body));
    const JsonObject reply(body);
    if (reply.IsObject() && !reply.Get("gameVersion").IsNull()) {
        SaveApkVer(kOldVersionKey, Number(reply, "gameVersion"));
    }
}

int ApkVerCheck::GetApkVer(const std::string& key) const {
    return Preferences::GetInt(key, GameVersion());
}

void ApkVerCheck::SaveApkVer(const std::string& key, int ver) { Keep(key, ver); }

// ---- the download ----

eDownState ApkVerCheck::GetDowningState() {
    if (downState_ == eDownState::Not && Preferences::GetInt(kSuccessKey) == 1 &&
        GetApkFileExiste()) {
        downState_ = eDownState::complete;
    }
    return downState_;
}

void ApkVerCheck::SetDowningState(bool bol) {
    Debuger::PrintLog(fmt::format("是否暂停下载==>{}", bol ? "True" : "False"));
    Downloader::Instance().SetStop(bol);
}

void ApkVerCheck::OpenURL() {
    if (apkURL.empty() || !AppConst::IsNetworkReachable()) return;
    GetDowningState() == eDownState::complete ? OnInstallApk() : Down();
}

void ApkVerCheck::Down() {
    if (!newApk || downState_ == eDownState::downloading) return;
    const int success = Preferences::GetInt(kSuccessKey);
    Debuger::PrintLog(fmt::format("mApk_DownSuccess===>{}", success));
    if (success != 0 || !AppConst::IsNetworkReachable()) return;
    GetApkFileExiste();

    Downloader& downloader = Downloader::Instance();
    downloader.Clear();  // the counts of a failed attempt; the worker has the folder created anew
    downloader.SetStop(false);
    downloader.SetEventNum(1, limitBytes_);
    downloader.SetCallBack(
        Downloader::OnUpdateCompEvent::To<&ApkVerCheck::OnUpdateCompEvent>(this),
        Downloader::OnUpdateDownloadingProgress::To<&ApkVerCheck::OnDownloadingProgressHandle>(
            this));
    const auto job = std::make_shared<WebReqState>(apkURL, mApkSavePath, 0, -1);
    job->sha256 = sha256_;
    job->onlySecure = sha256_.empty() && UpdateKey::NeedsHttps();
    downloader.AddEvent(job);
    downloader.Register();
    downState_ = eDownState::downloading;
    trouble_.clear();
    Keep(kSuccessKey, 0);
}

void ApkVerCheck::OnDownloadingProgressHandle(std::int64_t totalbyes, std::int64_t compbytes,
                                              int totalfiles, int downfiles) {
    EventConnLua& bus = EventConnLua::Instance();
    bus.PopDataPacket()->SetLong(totalbyes).SetLong(compbytes).SetInt(totalfiles).SetInt(downfiles);
    bus.SendEvent(EventNameDefine::EVENT_Apk_DOWN_CHANGE);
}

void ApkVerCheck::OnUpdateCompEvent(const std::vector<std::shared_ptr<WebReqState>>& listData) {
    Debuger::PrintLog("完成下载安装包文件");
    downState_ = eDownState::Not;
    if (listData.empty() || !listData.front()) return;
    const TransferStatus status = listData.front()->errorCode;
    if (status == TransferStatus::Success) {
        Debuger::PrintLog("完成下载安装包文件成功!");
        // Another one is offered by now.
        if (!GetApkFileExiste()) return OnDownloadingProgressHandle(0, 0, 1, 0);
        downState_ = eDownState::complete;
        Keep(kSuccessKey, 1);
        OnInstallApk();
    } else if (status == TransferStatus::ProtocolError) {
        Debuger::LogError("无下载安装包文件!");
    } else {
        Debuger::LogErrorFormat("下载安装包文件失败!errorcode={0}", NameOf(status));
        const FailureCause cause = listData.front()->cause;
        if (cause == FailureCause::Storage) trouble_ = FailureText(apkURL, status, cause);
    }
}

void ApkVerCheck::OnInstallApk() { SdkManager::Instance().OnInstallApk(mApkSavePath); }

bool ApkVerCheck::GetApkFileExiste() {
    const std::string name = GetFileName();
    mApkSavePath = name.empty() ? "" : AppConst::LocalDownApkPath() + name;
    return !mApkSavePath.empty() && QFileUtils::Exists(mApkSavePath);
}

std::string ApkVerCheck::GetFileName() const {
    const std::string path = apkURL.substr(0, apkURL.find_first_of("?#"));
    const std::string name = path.substr(path.find_last_of("/\\") + 1);
    return name != "." && engine::IsPathInside(name) ? name : "";
}

void ApkVerCheck::GetLimitBytes() {
    if (GameConfig::scriptGlobal("GameConfig").IsNull()) return;
    GameConfig::Instance().InitLuaGameConfig();
    limitBytes_ = GameConfig::Instance().SilentLimitBytes();
}

}  // namespace game
