/*
 * Builds the calls to the account service and sends them as `HttpMessage`s. Logins, the update
 * request and the server lists go through `SendSigned`, which pushes their values in order and
 * adds a hash over them; the version, reward, payment and play-time checks put a query into the
 * path and are not signed. `CheckDomain` sends nothing itself but gives the platform a JSON
 * description of the addresses to examine. Some checks read the session's server or character, so
 * they can run only after those have been set.
 */
#include "net/web/HttpMsgUtils.h"

#include <fmt/format.h>

#include <chrono>
#include <nlohmann/json.hpp>
#include <utility>

#include "core/config/AppConst.h"
#include "core/config/BuildSettings.h"
#include "core/config/GameConfig.h"
#include "core/util/Debuger.h"
#include "core/util/MathManager.h"
#include "engine/base/Hash.h"
#include "engine/base/Time.h"
#include "engine/system/Preferences.h"
#include "net/socket/NetManager.h"
#include "net/socket/Session.h"
#include "net/web/HttpManager.h"
#include "net/web/HttpMessage.h"
#include "net/web/WebContext.h"

namespace game {

namespace {

// Rounds down to whole milliseconds since the clock's epoch: 1.2349 seconds give 1234.
std::int64_t Milliseconds() {
    return std::chrono::floor<std::chrono::milliseconds>(engine::Time::Now())
        .time_since_epoch()
        .count();
}

/// The sign goes over all values before it, in their order.
void SendSigned(HttpMessage message, const engine::ValueMap& values) {
    std::string text;
    // Keys and texts are joined without separators: "aid" with 7 and "cid" with 9999 give
    // "aid7cid9999". Order is therefore part of the sign; the lists in this file are alphabetical
    // by key, and a new key belongs in its alphabetical place.
    for (const auto& [key, value] : values) text += message.PushValue(key, value);
    // Pushed last, so the sign does not cover itself. The salt enters the hash only and is not
    // among the values sent.
    message.PushValue("sign", engine::Md5(text + BuildSettings::Get("sign_salt")));
    message.SendMessage();
}

// Both kinds of login share this request. A password login passes the password as `data`; an SDK
// login passes 0 there and packs its details into `name`. The channel's sign ends the path.
void SendLogin(const std::string& uid, const std::string& name, engine::Value data) {
    SendSigned(HttpMessage(HttpEventType::HET_Login, HttpMsgUtils::channel_sign),
               {{"channelId", HttpMsgUtils::channel_id},
                {"data", std::move(data)},
                {"deviceId", AppConst::GetdeviceUniqueId()},
                {"fullChannelId", WebContext::fullChannelId()},
                {"ipAddress", HttpManager::GetAddressIP()},
                {"loginType", 0},
                {"name", name},
                {"platformId", 0},
                {"serverId", engine::Preferences::GetInt("login_pre_server")},
                {"timestamp", Milliseconds()},
                {"uid", uid},
                {"version", WebContext::clientVersion()}});
}

// The two server lists differ only in their path; values and signing are the same.
void SendServerList(HttpEventType type, std::int32_t aid) {
    SendSigned(HttpMessage(type), {{"aid", aid},
                                   {"cid", HttpMsgUtils::channel_id},
                                   {"sdkCode", WebContext::fullChannelId()},
                                   {"timestamp", Milliseconds()}});
}

}  // namespace

void HttpMsgUtils::SetVerInfo() {
    const GameConfig& package = GameConfig::Instance();
    const std::int32_t local = WebContext::dataVersion();
    // The three numbers are joined without separators: package 12, data 345 and channel 9999 give
    // "123459999". A negative local version means that no update has finished, so the data version
    // shipped with the package counts.
    ver_info = fmt::format("{}{}{}", package.GetIntValue("game_ver"),
                           local < 0 ? package.GetIntValue("data_ver") : local, channel_id);
    // Crash reports get the same text as error records. It is a snapshot: after a change of
    // channel or data version this method must run again, since error reports call it only while
    // `ver_info` is empty.
    WebContext::setCrashReportVersion(ver_info);
}

// ---- signed calls ----

void HttpMsgUtils::LoginMsg(const std::string& uid, const std::string& name,
                            const std::string& pwd) {
    SendLogin(uid, name, pwd);
    // Only the password login seeds the generator; the SDK overload leaves it alone.
    MathManager::SetRandomSeed(uid, name, pwd);
}

void HttpMsgUtils::LoginMsg(const std::string& appid, const std::string& appkey,
                            const std::string& uid, const std::string& appCode,
                            const std::string& token) {
    // The five parts become one text such as "app|key|u1|code|tok". `uid` is in it and is also
    // sent as a field of its own.
    SendLogin(uid, fmt::format("{}|{}|{}|{}|{}", appid, appkey, uid, appCode, token), 0);
}

void HttpMsgUtils::UpdateMsg() {
    SendSigned(HttpMessage(HttpEventType::HET_Update), {{"cid", channel_id},
                                                        {"ip", HttpManager::GetAddressIP()},
                                                        {"sdkCode", WebContext::fullChannelId()},
                                                        {"timestamp", Milliseconds()},
                                                        {"version", WebContext::clientVersion()}});
}

void HttpMsgUtils::SvrListMsg(std::int32_t aid) { SendServerList(HttpEventType::HET_Svrlist, aid); }

void HttpMsgUtils::HistorySvrListMsg(std::int32_t aid) {
    SendServerList(HttpEventType::HET_HistroySvrList, aid);
}

// ---- queries ----

void HttpMsgUtils::CheckVer(std::int32_t nGameVer, std::int32_t nResVer) {
    // The data version comes before the game version here, the reverse of the parameters:
    // `CheckVer(12, 345)` ends in "dataversion=345&gameversion=12".
    const std::string query =
        fmt::format("fullChannelID={}&channlId={}&dataversion={}&gameversion={}",
                    WebContext::fullChannelId(), channel_id, nResVer, nGameVer);
    Debuger::PrintLog("CheckVer=>" + query);
    HttpMessage(HttpEventType::HET_CheckVer, query).SendMessage();
}

void HttpMsgUtils::CheckApkVer(std::int32_t nGameVer) {
    HttpMessage(HttpEventType::HET_CheckApkVer,
                fmt::format("fullChannelID={}&channlId={}&gameversion={}",
                            WebContext::fullChannelId(), channel_id, nGameVer))
        .SendMessage();
}

void HttpMsgUtils::CheckApkRewards() {
    // The old version is the one stored under "old_ver", the new one that of the running package.
    // The character pointer is read without a test, so a character must have been chosen.
    HttpMessage(HttpEventType::HET_CheckApkReward,
                fmt::format("old_version={}&new_version={}&channel_id={}&aid={}&pid={}",
                            WebContext::apkVersion("old_ver"),
                            GameConfig::Instance().GetIntValue("game_ver"), channel_id,
                            Session::mLoginSvrAid, Session::mLoginCharInfo->pid))
        .SendMessage();
}

void HttpMsgUtils::CheckHandSwitch() {
    // Needs both a chosen server and a character, since both pointers are followed directly.
    HttpMessage(HttpEventType::HET_CpSwitching,
                fmt::format("serverId={}&pid={}", Session::mLoginSvrInfo->serverId,
                            Session::mLoginCharInfo->pid))
        .SendMessage();
}

void HttpMsgUtils::CheckFCM() {
    HttpMessage(HttpEventType::HET_FCM,
                fmt::format("aid={}&rzType={}", Session::mLoginSvrAid, AppConst::rzType))
        .SendMessage();
}

void HttpMsgUtils::CheckDomain() {
    using Json = nlohmann::ordered_json;
    // May be null when there is no connection; the socket list then holds one empty text instead
    // of having no entry.
    const NetManager* connection = NetManager::Instance();
    const std::int32_t server = Session::mLoginSvrInfo->serverId;
    // Server 0 stands for none and is written as an empty text, while server 3 becomes "3". The
    // lists use `Json::array` so that a single address still arrives as an array.
    const Json info = {
        {"url", Json::array({HttpManager::GetAmsAdres() + "/api/platform/networkanomaly"})},
        {"socket", Json::array({connection ? connection->GetSocketIPAndPort() : std::string()})},
        {"game",
         {{"serverId", server == 0 ? std::string() : std::to_string(server)},
          {"useCPDomain", "1"}}}};
    // The platform receives text, so the object is written out here and nothing of it has to
    // outlive the call.
    WebContext::checkDomain(info.dump());
}

}  // namespace game
