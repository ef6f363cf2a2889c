/*
 * Turns the JSON answers of the maker's framework into game actions. The entry point reads the
 * event name and the code, then acts through SdkManager and EventManager itself, or hands a login
 * to OnPyxLoginMsg and a payment to OnPyxSDKHand, which report over EventConnLua. Only the code
 * "100" counts as success.
 */
#include "platform/proxy/ProxyEvent.h"

#include "core/config/AppConst.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventManager.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "net/web/HttpMsgUtils.h"
#include "platform/SdkManager.h"
#include "platform/proxy/JsonObject.h"
#include "platform/proxy/SDKEventManager.h"

namespace game {

void ProxyEvent::CallBackMsgFromSDKProxy(const std::string& msg) {
    if (msg.empty()) {
        Debuger::PrintLog("CallBackMsgFromSDKProxy Error msg= ");
        return;
    }
    try {
        const JsonObject message(msg);
        // A text that is no JSON object fails at this read, before an event is chosen, so nothing
        // is half done.
        const JsonObject eventData = message.GetJsonObject("eventData");
        const std::string eventName = message.GetString("eventName");
        const std::string code = eventData.GetString("code");
        const bool isSuccess = code == CODE_SUCESS;
        if (eventName == "doPay") {
            OnPyxSDKHand(code);
        } else if (eventName == "doCheckRequisitePermissions") {
            // Granted or not, the start goes on.
            EventManager::Instance().SendEvent(EventNameDefine::EVENT_BEGIN_SPLASH);
        } else if (eventName == "doLogin") {
            isSuccess ? OnPyxLoginMsg(eventData) : SdkManager::RefuseLogin();
        } else if (eventName == "doLogout") {
            // A success that arrives when the account is already logged out is dropped here,
            // before the log line at the end. A failure is still answered in that state.
            if (isSuccess && SdkManager::GetAccountState() == AccountState::Logout) return;
            SdkManager::AnswerLogout(isSuccess);
        } else if (eventName == "doExit" && isSuccess) {
            SdkManager::AskToLeave();
        }
    } catch (const std::exception& e) {
        Debuger::PrintLog(std::string("CallBackMsgFromSDKProxy Exception Error") + e.what());
    }
    Debuger::PrintLog("CallBackMsgFromSDKProxy==> " + JsonObject::WithoutSecrets(msg));
}

void ProxyEvent::OnPyxLoginMsg(const JsonObject& eventData) {
    try {
        const JsonObject account = eventData.GetJsonObject("obj");
        const std::string appKey = account.GetString("appKey");
        const std::string userId = account.GetString("userId");
        // A refused user id ends the login here, before the login button, rzType or the web
        // requests are touched.
        if (!SdkManager::AcceptLogin(userId)) return;
        const std::string token = account.GetString("token");
        const std::string rzType = account.GetString("rzType");
        const std::string appid = SDKEventManager::GetProjectId();
        const std::string appCode = SDKEventManager::GetProductCode();

        // The player is known, so the game's own login button goes.
        EventConnLua& bus = EventConnLua::Instance();
        // SendEvent takes only the name, so the value has to be in the packet before it.
        bus.PopDataPacket()->SetBool(false);
        bus.SendEvent(EventNameDefine::EVENT_SHOW_LOGIN_BTN);
        // An answer without rzType keeps the value from before.
        if (!rzType.empty()) AppConst::rzType = rzType;

        HttpMsgUtils::DownloadStateMsgSdk();
        HttpMsgUtils::BuryingPoint(BuryingPontType::SDKLoginSuccess);
        HttpMsgUtils::LoginMsg(appid, appKey, userId, appCode, token);
        Debuger::PrintLog("LoginMsg==> " + appid + " " + userId + " " + appCode + " " + rzType);
    } catch (const std::exception& e) {
        Debuger::PrintLog(std::string("CallBackMsgFromSDKProxy OnLoginMsg Exception Error") +
                          e.what());
    }
}

void ProxyEvent::OnPyxSDKHand(const std::string& code) {
    EventConnLua& bus = EventConnLua::Instance();
    // "100" becomes 0 and all else becomes 1, a missing code too, so listeners can't tell a
    // cancelled payment from a failed one.
    bus.PopDataPacket()->SetInt(code == CODE_SUCESS ? 0 : 1);
    bus.SendEvent(EventNameDefine::EVENT_SDK_HAND);
}

}  // namespace game
