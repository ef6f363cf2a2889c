/*
 * Static entry points of the Ulva edition for login, payment, customer service and its pages; none
 * returns a result.
 */
#pragma once

#include "platform/proxy/JsonObject.h"

namespace game {

/// What the Ulva edition adds to the host activity's methods.
class SDKUlvaEvent {
public:
    // The outcome is handled as the `loginulva` event in SDKUlvaProxyEvent.
    static void LoginReq();
    static void InitUlvaServiceInfo(SdkText serverid, SdkText roleid, SdkText sdkuid);
    static void OpenFacebook(SdkText serverid, SdkText pid, SdkText ctext, SdkText sdkuid);
    static void OpenAppstore();
    static void GetCustomerService(SdkText serverid, SdkText pid, SdkText sdkuid);
    static void UlvaUserDetail(SdkText serverid, SdkText pid);
    // Nine arguments of one type: swapped ones compile without a warning and reach the host under
    // the wrong keys.
    static void UlvaHandRequest(SdkText serverid, SdkText pid, SdkText cash, SdkText productName,
                                SdkText productid, SdkText cpOrderId, SdkText cpNotifyUrl,
                                SdkText ctext, SdkText sdkuid);
    static void MoreHandRequest(SdkText serverid, SdkText pid, SdkText ctext, SdkText sdkuid);
    static void UlvaShowView(SdkText serverid, SdkText pid, SdkText mcount);
};

}  // namespace game
