#pragma once

#include "platform/proxy/JsonObject.h"

namespace game {

/// What the Tesmik edition adds to the host activity's methods.
class SDKTesmikEvent {
public:
    static void CreateRole();
    static void TesmikHandRequest(SdkText cpOrderId, SdkText productprice, SdkText ctext,
                                  SdkText productId, SdkText productName);
};

}  // namespace game
