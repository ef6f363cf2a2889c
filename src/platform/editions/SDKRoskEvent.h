/*
 * Static entry points of the Rosk edition for accounts, reports, payment and its windows; none of
 * them returns a result, so a caller cannot tell from here whether the host has done its part.
 */
#pragma once

#include "platform/proxy/JsonObject.h"
#include "session/PlatformConfig.h"

namespace game {

/// What the Rosk edition adds to the host activity's methods.
class SDKRoskEvent {
public:
    static void SwitchAccount();
    static void LoadingComple();
    static void ReportRoleInfo(SdkText roleName, SdkText roleLevel, SdkText roleId,
                               SdkText serverId, SdkText serverName, SdkText remainCoin,
                               SdkText reportType);
    // Fills in character and server itself; the caller names only the occasion.
    static void RoskReportRoleInfo(PlatformConfig reportType);
    // Needs a chosen server in the session, as server and character are not among the arguments.
    static void RoskHandRequest(SdkText cpOrderId, SdkText productprice, SdkText otherProductId,
                                SdkText ctext, SdkText productId, SdkText productCount,
                                SdkText productName);
    static void showUserCenter();
    static void showFloatWindow();
    static void hideFloatWindow();
    static void showCustomerService();
};

}  // namespace game
