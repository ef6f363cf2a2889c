#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "core/frame/Singleton.h"
#include "engine/scene/Routine.h"
#include "platform/PlatformDefine.h"
#include "platform/proxy/JsonObject.h"

namespace game {

/// The one way from the game and its scripts to the services of the platform: accounts, payment,
/// permissions, reports. A package names its edition by a number, and that decides who is asked.
/// What fails on the native side is logged, and the game goes on. Scripts may make instances of
/// their own; all share one state.
class SdkManager : public Singleton<SdkManager> {
public:
    SdkManager() = default;

    /// Starts the bridge and asks for the channel. `EVENT_BEGIN_SPLASH` follows when the channel is
    /// known and permissions are settled; on a desktop that is inside this call.
    void OnInit();

    /// Of the package; `Local` before its configuration has been read.
    static PlatformExt Platform();
    std::int32_t GetPlatformData() const;
    bool IsCheckPlatform(std::int32_t mPlatformType) const;
    static AccountState GetAccountState() { return mAccountState_; }
    std::string GetFullChannelID() const;
    void SetChannelInfo();
    void CheckPermissions();
    /// Reports an account that has logged in, and its first time on this device.
    void CheckUserRegister(const std::string& uid);

    /// The platform has logged a player in. Returns false when it only says again whose account is
    /// in use, or the player is leaving; otherwise nothing can be pressed until the account service
    /// has answered, too.
    static bool AcceptLogin(const std::string& uid);
    /// The next tap may ask again at once.
    static void RefuseLogin() { loginAskedAt_.reset(); }
    /// The platform's answer about leaving the account. Whoever has asked to leave it gets away,
    /// whatever the answer is.
    static void AnswerLogout(bool isLoggedOut);
    /// The account is gone: back to the login window.
    static void LeaveAccount();
    /// Asks the player whether to leave the game. During the start-up it quits at once.
    static void AskToLeave();
    /// The player has said yes.
    static void Leave();

    // ---- accounts and the start ----
    /// Does nothing while the platform still works on the last one.
    void LoginReq();
    void LogoutReq();
    /// Back to the login window, after some seconds also without an answer.
    void SwitchReq();
    void ExitReq();
    void OnInitSdk();
    void OnCloseSplash();
    void GetDeviceUniqueId();

    // ---- the device ----
    void OnInstallApk(const std::string& mApkSavePath);
    void TakePhotoImage();
    std::string MonitorBatteryState();
    void CopyTextToClipboard(const std::string& str);
    bool CheckHasPermission(const std::string& mManifest);

    // ---- payment; the result comes as `EVENT_SDK_HAND` ----
    void PyxRecharge(SdkText cash, SdkText callbackInfo, SdkText callbackUrl, SdkText count,
                     SdkText orderNo, SdkText productId, SdkText shopImageName, SdkText roleId,
                     SdkText roleName, SdkText roleLevel, SdkText serverId, SdkText serverName);
    void WukHandRecharge(SdkText aid, SdkText serverId, SdkText pid, SdkText cash,
                         SdkText productId, SdkText productName, SdkText iosproductId);
    void UlvaHandRequest(SdkText cash, SdkText productName, SdkText productid, SdkText cpOrderId,
                         SdkText cpNotifyUrl, SdkText ctext);
    void MoreHandRequest(SdkText ctext);
    void RoskHandRequest(SdkText cpOrderId, SdkText productprice, SdkText otherProductId,
                         SdkText ctext, SdkText productId, SdkText productCount,
                         SdkText productName);
    void BoruxHandRequest(SdkText money, SdkText orderId, SdkText pid, SdkText productid,
                          SdkText serverId, SdkText callbackInfo);
    void TesmikHandRequest(SdkText cpOrderId, SdkText productprice, SdkText productId,
                           SdkText productName, SdkText ctext);

    // ---- reports of the character in play ----
    void OnReportSelectSetvice();
    void OnReportCreateRole();
    void OnReportEnterGame();
    void OnReportLevelChange();
    void OnReportExitGame();

    // ---- reports for advertisers ----
    void RegisterWithAccountID();
    void LoginSuccessBusiness();
    void TouTiaoPurchase(SdkText content_type, SdkText content_name, SdkText content_id,
                         std::int32_t content_num, SdkText ment_channel, SdkText currency,
                         bool is_success, std::int32_t currency_amount);

    // ---- pages and values of single editions ----
    void InitUlvaServiceInfo();
    void UlvaAppstore();
    void UlvaShowView();
    void UlvaUserDetail();
    void OpenFacebook(SdkText ctext);
    void GetCustomerService();
    void RoskLoadingComple();
    void showUserCenter();
    void showFloatWindow();
    void hideFloatWindow();
    std::string GetBoruxVIPInfo();
    void GetORUXInfoAnync();

private:
    static void ForgetAccount();
    static void AwaitLogout();
    static engine::Routine GiveLogoutUp(int number);

    static inline AccountState mAccountState_ = AccountState::Init;
    static inline std::string account_;  // in use, as the platform names it
    // In seconds of `engine::Time::UnscaledGame`; empty when nothing is open.
    static inline std::optional<float> loginAskedAt_;
    static inline std::optional<float> logoutGivenUpAt_;  // its answer may still come
    static inline int switches_ = 0;
    static inline bool isSwitching_ = false;  // the latest of them waits for its answer
};

}  // namespace game
