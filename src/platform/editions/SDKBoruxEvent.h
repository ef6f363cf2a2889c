#pragma once

#include <string>

#include "platform/proxy/JsonObject.h"

namespace game {

/// What the Borux edition adds to the host activity's methods.
class SDKBoruxEvent {
public:
    static void Login();
    static void SwitchAccount();
    static void Logout();
    static void CreateRole();
    static void EnterGame();
    static void BoruxHandRequest(SdkText money, SdkText orderId, SdkText pid, SdkText productId,
                                 SdkText serverId, SdkText callbackInfo);
    static std::string GetBoruxVipInfo();
    static void GetORUXInfoAnync();
};

}  // namespace game
