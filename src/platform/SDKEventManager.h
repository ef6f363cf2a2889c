#pragma once

#include <string>

#include "platform/proxy/JsonObject.h"

namespace game {

/// What the client says to the maker's framework on the native side, on the one platform that has
/// it: messages {"eventName", "eventData"}, and values under names.
class SDKEventManager {
public:
    static void Init();
    static void Init(const std::string& is_use_https, const std::string& is_in_sh_state,
                     const std::string& is_use_sh_url);
    static void Login();
    static void Logout();
    static void Exit();
    static void CloseSplash();
    /// Has it find out why a server cannot be reached.
    static void CheckDomain(const JsonObject& info);
    static void CheckRequisitePermissions();
    static void Recharge(SdkText cash, SdkText callbackInfo, SdkText callbackUrl, SdkText count,
                         SdkText orderNo, SdkText productId, SdkText shopImageName, SdkText roleId,
                         SdkText roleName, SdkText roleLevel, SdkText serverId, SdkText serverName);

    // Reports; the character's values go first.
    static void UpDataGameRoleInfo();
    static void EnterGame();
    static void CreateRole();
    static void LevelChange();

    static std::string GetChannelCode();
    static std::string GetProductCode();
    static std::string GetProjectId();
    static std::string GetDeviceID();
    /// "0" when all permissions that the game needs are granted.
    static std::string GetHasRequisiteSelfPermissions();
};

}  // namespace game
