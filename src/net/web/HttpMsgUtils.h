#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Delegate.h"
#include "net/web/BuryingPontType.h"

namespace game {

/// All calls to the web services, and what they tell about the client as a whole. The calls to the
/// account service are answered by `HttpEvent`s of their type; uploads are not answered, except
/// that `SendSound` calls back. No password, key or token of a call is ever logged.
class HttpMsgUtils {
public:
    // The sales channel, as reported by the platform.
    static inline std::int32_t channel_id = 9999;
    static inline std::string channel_sign = "local";

    static inline std::string log_url;         // of the log collector; empty: the package's own
    static inline std::string sugestback_url;  // of the feedback service
    static inline std::string ios_url;         // only for scripts
    /// Package, data version and channel in one; see `SetVerInfo`.
    static inline std::string ver_info;

    // Who uploads; below 0 not known yet.
    static inline std::int32_t AccountID = -1;
    static inline std::int64_t PlayerID = -1;

    static std::int32_t GetChannelId() { return channel_id; }
    static void SetChannelId(std::int32_t id) { channel_id = id; }
    static std::string GetChannelSign() { return channel_sign; }
    static void SetChannelSign(std::string sign) { channel_sign = std::move(sign); }
    static void SetVerInfo();

    // ---- the account service ----

    static void LoginMsg(const std::string& uid, const std::string& name, const std::string& pwd);
    /// With the account of a channel's own SDK.
    static void LoginMsg(const std::string& appid, const std::string& appkey,
                         const std::string& uid, const std::string& appCode,
                         const std::string& token);
    static void UpdateMsg();
    static void SvrListMsg(std::int32_t aid);
    /// The servers on which the account has played.
    static void HistorySvrListMsg(std::int32_t aid);

    static void CheckVer(std::int32_t nGameVer, std::int32_t nResVer);
    static void CheckApkVer(std::int32_t nGameVer);
    static void CheckApkRewards();
    /// Whether the player may pay.
    static void CheckHandSwitch();
    /// How long a minor may play on.
    static void CheckFCM();
    /// Has the platform find out why a server cannot be reached.
    static void CheckDomain();

    // ---- uploads (HttpMsgUtils.Uploads.cpp) ----

    /// Takes the log collector's address from the preferences, if they have one.
    static void InitLogUrl();
    /// One record for the log collector.
    static void UpdownAMS(const std::string& type, const std::string& datax,
                          const std::string& datay, const std::string& dataz,
                          const std::string& ext, const std::string& cnt);
    static void ErrorLogUpdown(const std::string& content);
    /// Reports another player's chat message to the moderators. `type` is ignored.
    static void InformChatUpdown(std::int64_t targetPid, std::int32_t type,
                                 const std::string& content);
    /// Sends an analytics event, if the service wants them.
    static void BuryingPointMsg(std::int32_t type, std::int32_t dataz, std::int32_t cnt);
    static void BuryingPoint(BuryingPontType type) {
        BuryingPointMsg(static_cast<std::int32_t>(type), 0, 1);
    }

    /// A feedback ticket of the account service.
    static void SugestBackMsg(std::int32_t aid, std::int64_t pid, const std::string& queststr,
                              const std::string& title, std::int32_t type,
                              const std::string& moccur, const std::string& mphone,
                              const std::string& mqq, const std::string& memail);
    /// Feedback with an image, if there is one, to `sugestback_url`. `sugestbackurl` is ignored.
    static void SugestBackMsgSdk(const std::string& filePath, std::int32_t pid, std::int32_t region,
                                 const std::string& mtype, const std::string& msubtype,
                                 const std::string& mtitle, const std::string& mcontent,
                                 const std::string& moccur, std::int32_t mroleid,
                                 const std::string& mrolename, const std::string& mphone,
                                 const std::string& mqq, const std::string& memail,
                                 const std::string& mext, const std::string& msort,
                                 const std::string& mverifyCode, const std::string& sugestbackurl);
    /// Recorded speech. `active` gets the reply or the error text; without a readable file nothing
    /// is sent, and it is not called.
    static void SendSound(const std::string& filePath, std::int32_t appid, std::int32_t mchattype,
                          const std::string& mtimestamp,
                          engine::Delegate<void(const std::string&)> active);
    /// Called after a login by the platform's SDK; there is nothing to tell.
    static void DownloadStateMsgSdk() {}
};

}  // namespace game
