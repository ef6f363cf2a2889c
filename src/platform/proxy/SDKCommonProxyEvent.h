#pragma once

#include <string>

namespace game {

class JsonObject;

/// Takes the answers of the host activity: {"eventName", "code", ...}, the code being "success",
/// "error" or "cancel".
class SDKCommonProxyEvent {
public:
    static void CallBackMsgFromCommonSDKProxy(const std::string& msg);

private:
    static void OnChannel(const JsonObject& jsonData);
    static void OnLoginMsg(const JsonObject& jsonData);
    static void OnLogoutMsg(const JsonObject& jsonData);
    static void OnAccoutSwitchMsg(const JsonObject& jsonData);
    static void OnExitMsg(const JsonObject& jsonData);
    static void OnRealImage(const JsonObject& jsonData);
    static void OnWukHand(const JsonObject& jsonData);
    /// What only an edition understands.
    static void OnProxyDistribute(const std::string& msg);
};

}  // namespace game
