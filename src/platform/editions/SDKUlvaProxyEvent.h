#pragma once

#include <string>

namespace game {

/// Takes the answers that only the Ulva edition gives.
class SDKUlvaProxyEvent {
public:
    static void CallBackMsgSDKProxy(const std::string& msg);
};

}  // namespace game
