#include "platform/Bindings.h"

#include "engine/lua/Describe.h"
#include "platform/SdkManager.h"
#include "platform/proxy/SDKProxyManager.h"
#include "platform/services/BuryingPointMgr.h"
#include "platform/services/CloudVoiceMgr.h"

namespace game {

using engine::Describe;

void DescribePlatform() {
    Describe<SDKProxyManager>("SDKProxyManager")
        .Method<&SDKProxyManager::OnMsgFromSDKProxy>("OnMsgFromSDKProxy")
        .Method<&SDKProxyManager::OnMsgFromSDKWUKProxy>("OnMsgFromSDKWUKProxy");
    Describe<BuryingPointMgr>("BuryingPointMgr")
        .StaticProperty<&BuryingPointMgr::Instance>("Instance")
        .Method<&BuryingPointMgr::BeginCheck>("BeginCheck")
        .Method<&BuryingPointMgr::CheckBuryingPointData>("CheckBuryingPointData");
    Describe<CloudVoiceMgr>("CloudVoiceMgr")
        .StaticProperty<&CloudVoiceMgr::Instance>("Instance")
        .Method<&CloudVoiceMgr::InitOsmerIMVoice>("InitOsmerIMVoice")
        .Method<&CloudVoiceMgr::LoginVoice>("LoginVoice")
        .Method<&CloudVoiceMgr::LogOutVoice>("LogOutVoice")
        .Method<&CloudVoiceMgr::OnDestroy>("OnDestroy")
        .Method<&CloudVoiceMgr::RecordStartVoice>("RecordStartVoice")
        .Method<&CloudVoiceMgr::RecordStopVoice>("RecordStopVoice")
        .Method<&CloudVoiceMgr::UploadFileVoice>("UploadFileVoice")
        .Method<&CloudVoiceMgr::DownLoadFileVoice>("DownLoadFileVoice")
        .Method<&CloudVoiceMgr::RecordStartPlay>("RecordStartPlay")
        .Method<&CloudVoiceMgr::RecordStopPlay>("RecordStopPlay")
        .Method<&CloudVoiceMgr::RecordSetInfoReq>("RecordSetInfoReq")
        .Method<&CloudVoiceMgr::RecordSoundSet>("RecordSoundSet");
    Describe<SdkManager>("SdkManager")
        .Constructor<>()
        .StaticProperty<&SdkManager::Instance>("Instance")
        .Method<&SdkManager::OnInit>("OnInit")
        .Method<&SdkManager::GetPlatformData>("GetPlatformData")
        .Method<&SdkManager::IsCheckPlatform>("IsCheckPlatform")
        .Static<&SdkManager::GetAccountState>("GetAccountState")
        .Method<&SdkManager::GetFullChannelID>("GetFullChannelID")
        .Method<&SdkManager::SetChannelInfo>("SetChannelInfo")
        .Method<&SdkManager::CheckPermissions>("CheckPermissions")
        .Method<&SdkManager::CheckUserRegister>("CheckUserRegister")
        .Method<&SdkManager::LoginReq>("LoginReq")
        .Method<&SdkManager::LogoutReq>("LogoutReq")
        .Method<&SdkManager::SwitchReq>("SwitchReq")
        .Method<&SdkManager::ExitReq>("ExitReq")
        .Method<&SdkManager::OnInitSdk>("OnInitSdk")
        .Method<&SdkManager::OnCloseSplash>("OnCloseSplash")
        .Method<&SdkManager::GetDeviceUniqueId>("GetDeviceUniqueId")
        .Method<&SdkManager::OnInstallApk>("OnInstallApk")
        .Method<&SdkManager::TakePhotoImage>("TakePhotoImage")
        .Method<&SdkManager::MonitorBatteryState>("MonitorBatteryState")
        .Method<&SdkManager::CopyTextToClipboard>("CopyTextToClipboard")
        .Method<&SdkManager::CheckHasPermission>("CheckHasPermission")
        .Method<&SdkManager::PyxRecharge>("PyxRecharge")
        .Method<&SdkManager::WukHandRecharge>("WukHandRecharge")
        .Method<&SdkManager::UlvaHandRequest>("UlvaHandRequest")
        .Method<&SdkManager::MoreHandRequest>("MoreHandRequest")
        .Method<&SdkManager::RoskHandRequest>("RoskHandRequest")
        .Method<&SdkManager::BoruxHandRequest>("BoruxHandRequest")
        .Method<&SdkManager::TesmikHandRequest>("TesmikHandRequest")
        .Method<&SdkManager::OnReportSelectSetvice>("OnReportSelectSetvice")
        .Method<&SdkManager::OnReportCreateRole>("OnReportCreateRole")
        .Method<&SdkManager::OnReportEnterGame>("OnReportEnterGame")
        .Method<&SdkManager::OnReportLevelChange>("OnReportLevelChange")
        .Method<&SdkManager::OnReportExitGame>("OnReportExitGame")
        .Method<&SdkManager::RegisterWithAccountID>("RegisterWithAccountID")
        .Method<&SdkManager::LoginSuccessBusiness>("LoginSuccessBusiness")
        .Method<&SdkManager::TouTiaoPurchase>("TouTiaoPurchase")
        .Method<&SdkManager::InitUlvaServiceInfo>("InitUlvaServiceInfo")
        .Method<&SdkManager::UlvaAppstore>("UlvaAppstore")
        .Method<&SdkManager::UlvaShowView>("UlvaShowView")
        .Method<&SdkManager::UlvaUserDetail>("UlvaUserDetail")
        .Method<&SdkManager::OpenFacebook>("OpenFacebook")
        .Method<&SdkManager::GetCustomerService>("GetCustomerService")
        .Method<&SdkManager::RoskLoadingComple>("RoskLoadingComple")
        .Method<&SdkManager::showUserCenter>("showUserCenter")
        .Method<&SdkManager::showFloatWindow>("showFloatWindow")
        .Method<&SdkManager::hideFloatWindow>("hideFloatWindow")
        .Method<&SdkManager::GetBoruxVIPInfo>("GetBoruxVIPInfo")
        .Method<&SdkManager::GetORUXInfoAnync>("GetORUXInfoAnync");
}

}  // namespace game
