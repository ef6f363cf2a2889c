/*
 * Takes the JSON answers of the host activity and picks a handler by "eventName" from a fixed
 * table. The handlers read the other members, then act through SdkManager and HttpMsgUtils or send
 * an event over EventConnLua. A name outside the table goes on, as the unparsed text, to the
 * edition for the current platform. Failures end in the entry point's catch.
 */
#include "platform/proxy/SDKCommonProxyEvent.h"

#include <map>
#include <string_view>

#include "core/config/AppConst.h"
#include "core/events/EventConnLua.h"
#include "core/events/EventNameDefine.h"
#include "core/util/Debuger.h"
#include "engine/Engine.h"
#include "engine/base/Log.h"
#include "net/web/HttpMsgUtils.h"
#include "platform/SdkManager.h"
#include "platform/editions/SDKBoruxProxyEvent.h"
#include "platform/editions/SDKUlvaProxyEvent.h"
#include "platform/proxy/JsonObject.h"
#include "platform/proxy/SDKWUKEventManager.h"

namespace game {

void SDKCommonProxyEvent::CallBackMsgFromCommonSDKProxy(const std::string& msg) {
    // Built once, at the first call. The keys are views of string literals, which live as long as
    // the program; a key made from a temporary string would dangle.
    static const std::map<std::string_view, void (*)(const JsonObject&)> kHandlers = {
        {"channel", &OnChannel},    {"login", &OnLoginMsg},
        {"logout", &OnLogoutMsg},   {"switchaccount", &OnAccoutSwitchMsg},
        {"exit", &OnExitMsg},       {"realimage", &OnRealImage},
        {"handrequest", &OnWukHand}};

    if (msg.empty()) {
        Debuger::PrintLog("CallBackMsgFromWUKSDKProxy Error msg= ");
        return;
    }
    try {
        const JsonObject jsonData(msg);
        const auto handler = kHandlers.find(jsonData.GetString("eventName"));
        if (handler != kHandlers.end()) {
            handler->second(jsonData);
        } else {
            // A message without an "eventName" comes here as well, as a missing member reads as an
            // empty text.
            OnProxyDistribute(msg);
        }
    } catch (const std::exception& e) {
        Debuger::PrintLog(std::string("CallBackMsgFromWUKSDKProxy Exception Error ") + e.what());
    }
    // The catch above doesn't return, so a message whose handler threw is logged too.
    Debuger::PrintLog("CallBackMsgFromSDKProxy==> " + JsonObject::WithoutSecrets(msg));
}

void SDKCommonProxyEvent::OnChannel(const JsonObject& jsonData) {
    const std::string id = jsonData.GetString("channelId");
    const std::string sign = jsonData.GetString("channelSign");
    // The sign is stored only together with a number that parsed. With the id "abc" both stay as
    // they were, yet the three calls below still run.
    if (const auto number = engine::ParseInt(id)) {
        HttpMsgUtils::SetChannelId(*number);
        HttpMsgUtils::SetChannelSign(sign);
    } else {
        // The start waits for this answer, so the game goes on with the channel that it has.
        Debuger::LogError("the platform did not report a channel: \"" + id + "\"");
    }
    HttpMsgUtils::SetVerInfo();
    SdkManager::Instance().CheckPermissions();
    engine::Log::Info("设置渠道号==>" + id + "|" + sign);
}

void SDKCommonProxyEvent::OnLoginMsg(const JsonObject& jsonData) {
    const std::string code = jsonData.GetString("code");
    if (code == "success") {
        const std::string uid = jsonData.GetString("uid");
        // A refused uid stops here, before the register check, the statistics and the login
        // request.
        if (!SdkManager::AcceptLogin(uid)) return;
        SdkManager::Instance().CheckUserRegister(uid);
        HttpMsgUtils::BuryingPoint(BuryingPontType::SDKLoginSuccess);
        HttpMsgUtils::LoginMsg(uid, jsonData.GetString("userName"), jsonData.GetString("pwd"));
        return;
    }
    // Every code but "success" refuses the login. A "cancel" ends with that, while "error" is also
    // counted as a failed login.
    SdkManager::RefuseLogin();
    if (code == "error") {
        Debuger::PrintLog("tolmarHalvex 登录错误");
        if (SdkManager::Platform() == PlatformExt::Wuk) {
            SDKWUKEventManager::TouTiaoUseRegister(false);
        }
        HttpMsgUtils::BuryingPoint(BuryingPontType::SDKLoginFail);
    }
}

void SDKCommonProxyEvent::OnLogoutMsg(const JsonObject& jsonData) {
    const std::string code = jsonData.GetString("code");
    if (code == "success") {
        Debuger::PrintLog("tolmarHalvex 登出成功");
        // A logout that is already done isn't answered again; a failure goes on to AnswerLogout
        // even then.
        if (SdkManager::GetAccountState() == AccountState::Logout) return;
    } else if (code == "error") {
        Debuger::PrintLog("tolmarHalvex 登出失败");
    }
    // Codes other than "success", "cancel" and a missing one included, are answered with false.
    SdkManager::AnswerLogout(code == "success");
}

void SDKCommonProxyEvent::OnAccoutSwitchMsg(const JsonObject& jsonData) {
    const std::string code = jsonData.GetString("code");
    if (code == "success") {
        Debuger::PrintLog("tolmarHalvex 账号切换");
    } else if (code == "error") {
        Debuger::PrintLog("tolmarHalvex 账号切换失败");
    }
    // A switch is answered in the same way as a logout, but without the check of the account state
    // that OnLogoutMsg makes.
    SdkManager::AnswerLogout(code == "success");
}

void SDKCommonProxyEvent::OnExitMsg(const JsonObject& jsonData) {
    const std::string code = jsonData.GetString("code");
    if (code == "success") {
        Debuger::PrintLog("tolmarHalvex 退出游戏");
        // Only "success" quits; after "error", "cancel" or an unknown code the game runs on.
        engine::Engine::Quit();
    } else if (code == "error") {
        Debuger::PrintLog("tolmarHalvex 退出游戏失败");
    } else if (code == "cancel") {
        Debuger::PrintLog("tolmarHalvex 退出游戏取消");
    }
}

void SDKCommonProxyEvent::OnRealImage(const JsonObject& jsonData) {
    const std::string fileName = jsonData.GetString("fileName");
    if (fileName.empty()) {
        engine::Log::Info("sdk返回图片名称为空");
        return;
    }
    EventConnLua& bus = EventConnLua::Instance();
    // Nothing is put between the two parts, so a separator has to come from one of them.
    bus.PopDataPacket()->SetString(AppConst::SugestBackPath() + fileName);
    bus.SendEvent(EventNameDefine::EVENT_PHOTO_IMAGE);
}

void SDKCommonProxyEvent::OnWukHand(const JsonObject& jsonData) {
    const std::string code = jsonData.GetString("code");
    if (code == "success") {
        Debuger::PrintLog("tolmarHalvex 付费成功");
    } else if (code == "error") {
        Debuger::PrintLog("tolmarHalvex 付费失败");
    } else if (code == "cancel") {
        Debuger::PrintLog("tolmarHalvex 取消付费");
    }
    EventConnLua& bus = EventConnLua::Instance();
    // The same event and the same numbers as in ProxyEvent::OnPyxSDKHand: 0 for success, 1 for the
    // rest. Listeners therefore need not know which side took the payment.
    bus.PopDataPacket()->SetInt(code == "success" ? 0 : 1);
    bus.SendEvent(EventNameDefine::EVENT_SDK_HAND);
}

void SDKCommonProxyEvent::OnProxyDistribute(const std::string& msg) {
    // On other platforms the message is dropped here, and only the caller's log line shows it.
    if (SdkManager::Platform() == PlatformExt::Ulva) SDKUlvaProxyEvent::CallBackMsgSDKProxy(msg);
    if (SdkManager::Platform() == PlatformExt::Borux) SDKBoruxProxyEvent::CallBackMsgSDKProxy(msg);
}

}  // namespace game
