/*
 * Puts each call into one of the forms that the hub takes: a bare key, a key with one text, or a
 * key with a JSON object. Requests go out without a result; only the permission check and the logo
 * return something at once. The class keeps no state, and what happens without a proxy is decided
 * in the hub.
 */
#include "platform/proxy/SDKWUKEventManager.h"

#include "core/config/AppConst.h"
#include "platform/proxy/SDKProxyManager.h"

namespace game {

using Hub = SDKProxyManager;

// The string is the name of the native method and has to match it exactly; the C++ name is free to
// differ, as LoginReq() and "LoginRequest" show.
void SDKWUKEventManager::CloseSplash() { Hub::WukSet("CloseSplash"); }
void SDKWUKEventManager::InitSDK() { Hub::WukSet("InitSDK"); }
void SDKWUKEventManager::LoginReq() { Hub::WukSet("LoginRequest"); }
void SDKWUKEventManager::Logout() { Hub::WukSet("LogoutRequest"); }
void SDKWUKEventManager::Exit() { Hub::WukSet("ExitRequest"); }

void SDKWUKEventManager::HandRequest(SdkText aid, SdkText serverid, SdkText pid, SdkText productId,
                                     SdkText productName, SdkText yuan, SdkText iosproductId) {
    // pswitching is the one field that the caller does not supply: it is read from AppConst when
    // the request is made.
    Hub::WukSend("HandRequest", {{"aid", aid},
                                 {"serverid", serverid},
                                 {"pid", pid},
                                 {"productId", productId},
                                 {"productName", productName},
                                 {"yuan", yuan},
                                 {"iosproductId", iosproductId},
                                 {"pswitching", AppConst::CpSwitchVal}});
}

// Also true when there is no proxy to ask, so true alone does not prove that the permission was
// granted.
bool SDKWUKEventManager::CheckHasPermission(const std::string& mManifest) {
    return Hub::GetData("CheckHasPermission", mManifest);
}

// The string holds raw bytes, and image files contain zero bytes: go by size() and data(), not by
// the length of a C string.
std::string SDKWUKEventManager::GetLogo() { return Hub::GetSDKByteData("GetLogoByte"); }

void SDKWUKEventManager::RegisterWithAccountID() { Hub::WukSet("setRegisterWithAccountID"); }
void SDKWUKEventManager::LoginSuccessBusiness() { Hub::WukSet("setLoginSuccessBusiness"); }
void SDKWUKEventManager::UserUniqueID(const std::string& id) { Hub::WukSet("setUserUniqueID", id); }

void SDKWUKEventManager::TouTiaoUseRegister(bool is_success) {
    Hub::WukSend("setTouTiaoUseRegister", {{"method", "mobile"}, {"is_success", is_success}});
}

void SDKWUKEventManager::TouTiaoPurchase(SdkText content_type, SdkText content_name,
                                         SdkText content_id, std::int32_t content_num,
                                         SdkText handment_channel, SdkText currency,
                                         bool is_success, std::int32_t currency_amount) {
    Hub::WukSend("setTouTiaoPurchase", {{"content_type", content_type},
                                        {"content_name", content_name},
                                        {"content_id", content_id},
                                        {"content_num", content_num},
                                        {"handment_channel", handment_channel},
                                        {"currency", currency},
                                        {"is_success", is_success},
                                        {"currency_amount", currency_amount}});
}

void SDKWUKEventManager::UpLoadParam(SdkText eventName, SdkText pushData) {
    Hub::WukSend("setUpLoadParam", {{"eventName", eventName}, {"pushData", pushData}});
}

}  // namespace game
