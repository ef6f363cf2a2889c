#pragma once

#include <string>

namespace game {

class JsonObject;

/// Takes the answers that only the Borux edition gives. The game has no use for them so far.
class SDKBoruxProxyEvent {
public:
    static void CallBackMsgSDKProxy(const std::string& msg);
    /// Returns the account information as text.
    static std::string GetORUXInfoAsync(const JsonObject& jsonData);
};

}  // namespace game
