#pragma once

#include <string>

namespace game {

/// The calls for accounts, the start and the device that every platform but one makes on the host
/// activity. Answers that need time come to `SDKCommonProxyEvent`.
class SDKCommonEvent {
public:
    static void OnChannelId();
    static void OnInstallApk(const std::string& mApkSavePath);
    static void TakePhotoImage();
    static std::string MonitorBatteryState();
    static std::string GetDeviceID();
    static void CopyTextToClipboard(const std::string& str);
    static void CloseSplash();
    static void InitSDK();
    static void LoginReq();
    static void LogoutReq();
    static void SwitchReq();
    static void ExitReq();
};

}  // namespace game
