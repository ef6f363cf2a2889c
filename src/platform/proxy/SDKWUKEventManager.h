#pragma once

#include <cstdint>
#include <string>

#include "platform/proxy/JsonObject.h"

namespace game {

/// The calls of the maker's own services on the host activity: payment, permissions, the logo, and
/// reports for advertisers.
class SDKWUKEventManager {
public:
    static void CloseSplash();
    static void InitSDK();
    static void LoginReq();
    static void Logout();
    /// Ends the game, by way of the callback "exit".
    static void Exit();

    static void HandRequest(SdkText aid, SdkText serverid, SdkText pid, SdkText productId,
                            SdkText productName, SdkText yuan, SdkText iosproductId);
    /// Whether an Android permission is granted.
    static bool CheckHasPermission(const std::string& mManifest);
    /// The channel's logo, a PNG or JPEG file; empty when it has none.
    static std::string GetLogo();

    static void RegisterWithAccountID();
    static void LoginSuccessBusiness();
    static void UserUniqueID(const std::string& id);
    static void TouTiaoUseRegister(bool is_success);
    static void TouTiaoPurchase(SdkText content_type, SdkText content_name, SdkText content_id,
                                std::int32_t content_num, SdkText handment_channel,
                                SdkText currency, bool is_success, std::int32_t currency_amount);
    static void UpLoadParam(SdkText eventName, SdkText pushData);
};

}  // namespace game
