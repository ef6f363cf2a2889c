#include "platform/SDKEventManager.h"

#include "core/time/TimerManager.h"
#include "net/socket/Session.h"
#include "platform/proxy/SDKProxyManager.h"
#include "script/mediators/LuaGuildMediator.h"
#include "script/queries/FuncIDMgr.h"

namespace game {

namespace {

void SendEvent(const char* eventName) {
    SDKProxyManager::Send(JsonObject{{"eventName", eventName}});
}

void SendEvent(const char* eventName, const JsonObject& eventData) {
    SDKProxyManager::Send(JsonObject{{"eventName", eventName}, {"eventData", eventData.ToValue()}});
}

/// By the name that the scripts give it.
std::int64_t Attribute(const char* /*name*/) {
    return 0;  // TODO(player): PlayerInfoMgr's attribute FuncIDMgr.GetFuncID(name)
}

}  // namespace

void SDKEventManager::Init() { SendEvent("doInit"); }

void SDKEventManager::Init(const std::string& is_use_https, const std::string& is_in_sh_state,
                           const std::string& is_use_sh_url) {
    SendEvent("doInit", {{"is_use_https", is_use_https},
                         {"is_in_sh_state", is_in_sh_state},
                         {"is_use_sh_url", is_use_sh_url}});
}

void SDKEventManager::Login() { SendEvent("doLogin", {}); }
void SDKEventManager::Logout() { SendEvent("doLogout", {}); }
void SDKEventManager::Exit() { SendEvent("doExit", {}); }
void SDKEventManager::CloseSplash() { SendEvent("doCloseSplash", {}); }

void SDKEventManager::CheckDomain(const JsonObject& info) {
    SendEvent("checkDomain", {{"info", info.ToValue()}});
}

void SDKEventManager::CheckRequisitePermissions() { SendEvent("doCheckRequisitePermissions"); }

void SDKEventManager::Recharge(SdkText cash, SdkText callbackInfo, SdkText callbackUrl,
                               SdkText count, SdkText orderNo, SdkText productId,
                               SdkText shopImageName, SdkText roleId, SdkText roleName,
                               SdkText roleLevel, SdkText serverId, SdkText serverName) {
    SendEvent("doPay", {{"cash", cash},
                        {"callbackInfo", callbackInfo},
                        {"callbackUrl", callbackUrl},
                        {"count", count},
                        {"orderNo", orderNo},
                        {"productId", productId},
                        {"shopImageName", shopImageName},
                        {"roleId", roleId},
                        {"roleName", roleName},
                        {"roleLevel", roleLevel},
                        {"serverId", serverId},
                        {"serverName", serverName}});
}

void SDKEventManager::UpDataGameRoleInfo() {
    const PlayerInfo& role = *Session::mLoginCharInfo;
    const SvrInfo& server = *Session::mLoginSvrInfo;
    const std::int64_t guild = Attribute("EntityProp.attr_guild_id");

    SDKProxyManager::Set("CallbackInfo", std::to_string(role.pid));
    SDKProxyManager::Set("RoleProfession", std::to_string(role.mclass));
    SDKProxyManager::Set("RoleId", std::to_string(role.pid));
    SDKProxyManager::Set("RoleName", role.PlayerName);
    SDKProxyManager::Set("RoleLevel", std::to_string(role.level));
    SDKProxyManager::Set("RoleBalance", "0");  // TODO(player): the diamonds of PlayerInfoMgr
    SDKProxyManager::Set("RoleVip", std::to_string(Attribute("EntityProp.attr_vip_level")));
    SDKProxyManager::Set("RolePartyId", guild == 0 ? std::string() : std::to_string(guild));
    SDKProxyManager::Set("RoleCreateTime",
                         std::to_string(Attribute("EntityProp.attr_create_role_time")));
    SDKProxyManager::Set("RoleLevelChangeTime",
                         std::to_string(TimerManager::Instance().Timestam()));
    SDKProxyManager::Set("ServerID", std::to_string(server.serverId));
    SDKProxyManager::Set("ServerName", server.serverName);
    SDKProxyManager::Set("RoleParty", LuaGuildMediator::GetGuildName().value_or(""));
    SDKProxyManager::Set("RoleRealNameAuth", "");
}

void SDKEventManager::EnterGame() { SendEvent("updateRoleInfo", {{"Name", "EnterGame"}}); }
void SDKEventManager::CreateRole() { SendEvent("updateRoleInfo", {{"Name", "CreateRole"}}); }

void SDKEventManager::LevelChange() {
    SendEvent("updateRoleInfo", {{"Name", "statistic_level_event"}});
}

std::string SDKEventManager::GetChannelCode() { return SDKProxyManager::Get("ChannelCode"); }
std::string SDKEventManager::GetProductCode() { return SDKProxyManager::Get("ProductCode"); }
std::string SDKEventManager::GetProjectId() { return SDKProxyManager::Get("ProjectId"); }
std::string SDKEventManager::GetDeviceID() { return SDKProxyManager::Get("DeviceID"); }

std::string SDKEventManager::GetHasRequisiteSelfPermissions() {
    return SDKProxyManager::Get("HasRequisiteSelfPermissions");
}

}  // namespace game
