/*
 * Sorts the Ulva edition's messages by their `eventName`: a login is passed on to SdkManager and
 * the account service, the other events set switches in AppConst. Events with another name are
 * ignored. Standard exceptions are caught and logged, so a malformed message does not stop the
 * game.
 */
#include "platform/editions/SDKUlvaProxyEvent.h"

#include "core/config/AppConst.h"
#include "core/util/Debuger.h"
#include "net/web/HttpMsgUtils.h"
#include "platform/SdkManager.h"
#include "platform/proxy/JsonObject.h"

namespace game {

namespace {

void OnLoginMsg(const JsonObject& jsonData) {
    const std::string code = jsonData.GetString("code");
    if (code == "success") {
        const std::string uid = jsonData.GetString("uid");
        // Has to come before anything is stored or sent: on false the account is already in use or
        // being left, and a second login message would start the login over.
        if (!SdkManager::AcceptLogin(uid)) return;
        const std::string userName = jsonData.GetString("userName");
        AppConst::UlvaSdkUid = uid;
        AppConst::UlvaSdkIsVistor = jsonData.GetString("isvistor");
        HttpMsgUtils::BuryingPoint(BuryingPontType::SDKLoginSuccess);
        HttpMsgUtils::LoginMsg(uid, userName, userName);
        return;
    }
    // Reached with every code but `success`, a missing one included, so that the player can tap
    // again at once. The codes below decide only what is logged.
    SdkManager::RefuseLogin();
    if (code == "error") {
        Debuger::PrintLog("tolmarHalvex 登录错误");
    } else if (code == "cancel") {
        Debuger::PrintLog("tolmarHalvex 取消登录");
    }
}

void OnUlvaInit(const JsonObject& jsonData) {
    // After a failed start the switches keep the values they had.
    if (jsonData.GetString("code") != "success") return;
    // A field that is missing from a successful answer switches its feature off, since GetBool
    // then gives false.
    AppConst::FaceBookIcon = jsonData.GetBool("fbshow");
    AppConst::FaceBookEffect = jsonData.GetBool("fbeffect");
    AppConst::MoreRechargeType = jsonData.GetBool("morepay");
    AppConst::EvalShow = jsonData.GetBool("evalshow");
}

void OnSetArea(const JsonObject& jsonData) { AppConst::IsTaiwanArea = jsonData.GetBool("isArea"); }

}  // namespace

void SDKUlvaProxyEvent::CallBackMsgSDKProxy(const std::string& msg) {
    if (msg.empty()) {
        Debuger::PrintLog("Ulva CallBackMsgSDKProxy Error msg= ");
        return;
    }
    try {
        // Broken JSON does not throw here but at the first GetString below, still inside the
        // `try`.
        const JsonObject jsonData(msg);
        const std::string eventName = jsonData.GetString("eventName");
        if (eventName == "loginulva") {
            OnLoginMsg(jsonData);
        } else if (eventName == "initulva") {
            OnUlvaInit(jsonData);
        } else if (eventName == "setArea") {
            OnSetArea(jsonData);
        }
    } catch (const std::exception& e) {
        Debuger::PrintLog(std::string("Ulva CallBackMsgSDKProxy Exception Error ") + e.what());
    }
}

}  // namespace game
