#pragma once

#include <string>

namespace game {

class JsonObject;

/// Takes the answers of the maker's framework: {"eventName", "eventData": {"code", ...}}.
class ProxyEvent {
public:
    static constexpr const char* CODE_SUCESS = "100";

    static void CallBackMsgFromSDKProxy(const std::string& msg);

private:
    static void OnPyxLoginMsg(const JsonObject& eventData);
    static void OnPyxSDKHand(const std::string& code);
};

}  // namespace game
