/*
 * Forwards calls for the account, the start and the device to SDKProxyManager, by name. WukSet
 * serves those that return nothing, WukGet those that hand a text back to the caller.
 */
#include "platform/proxy/SDKCommonEvent.h"

#include "platform/proxy/SDKProxyManager.h"

namespace game {

using Hub = SDKProxyManager;

void SDKCommonEvent::OnChannelId() { Hub::WukSet("OnChannelId"); }
void SDKCommonEvent::OnInstallApk(const std::string& path) { Hub::WukSet("OnInstallApk", path); }
void SDKCommonEvent::TakePhotoImage() { Hub::WukSet("TakePhotoImage"); }
// The name sent isn't always the method's own: this one asks for "OnMonitorBatteryState", and
// LoginReq sends "LoginRequest".
std::string SDKCommonEvent::MonitorBatteryState() { return Hub::WukGet("OnMonitorBatteryState"); }
std::string SDKCommonEvent::GetDeviceID() { return Hub::WukGet("OnGetDeviceID"); }

void SDKCommonEvent::CopyTextToClipboard(const std::string& str) {
    Hub::WukSet("CopyTextToClipboard", str);
}

void SDKCommonEvent::CloseSplash() { Hub::WukSet("CloseSplash"); }
void SDKCommonEvent::InitSDK() { Hub::WukSet("InitSDK"); }
void SDKCommonEvent::LoginReq() { Hub::WukSet("LoginRequest"); }
void SDKCommonEvent::LogoutReq() { Hub::WukSet("LogoutRequest"); }
void SDKCommonEvent::SwitchReq() { Hub::WukSet("SwitchRequest"); }
void SDKCommonEvent::ExitReq() { Hub::WukSet("ExitRequest"); }

}  // namespace game
