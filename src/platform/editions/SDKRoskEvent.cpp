#include "platform/editions/SDKRoskEvent.h"

#include <fmt/format.h>

#include "core/util/Debuger.h"
#include "net/socket/Session.h"
#include "platform/proxy/SDKProxyManager.h"

namespace game {

using Hub = SDKProxyManager;

void SDKRoskEvent::SwitchAccount() { Hub::WukSet("SwitchAccount"); }
void SDKRoskEvent::LoadingComple() { Hub::WukSet("LoadingComple"); }

void SDKRoskEvent::RoskReportRoleInfo(PlatformConfig reportType) {
    std::string roleName;
    std::string roleLevel = "1";
    std::string roleId = "0";
    const PlayerInfo& role = *Session::mLoginCharInfo;
    if (reportType != PlatformConfig::OP_SELEC_SERVICE && role.pid != 0) {
        roleName = role.PlayerName;
        roleLevel = std::to_string(role.level);
        roleId = std::to_string(role.pid);
    }
    const SvrInfo& server = *Session::mLoginSvrInfo;
    const std::string serverId = std::to_string(server.serverId);
    const std::string diamonds = "0";  // TODO(player): the diamonds of PlayerInfoMgr
    const std::string type = std::to_string(static_cast<int>(reportType));
    Debuger::PrintLog(
        fmt::format("角色名称={},角色等级={},角色ID={},角色余额={},服务器ID={},"
                    "服务器名称={},上报类型={}",
                    roleName, roleLevel, roleId, diamonds, serverId, server.serverName, type),
        true, false);
    Hub::WukSend("ReportRoleInfo", {{"serverId", serverId},
                                    {"serverName", server.serverName},
                                    {"roleLevel", roleLevel},
                                    {"roleId", roleId},
                                    {"roleName", roleName},
                                    {"remainCoin", diamonds},
                                    {"reportType", type}});
}

void SDKRoskEvent::RoskHandRequest(SdkText cpOrderId, SdkText productprice, SdkText otherProductId,
                                   SdkText ctext, SdkText productId, SdkText productCount,
                                   SdkText productName) {
    const SvrInfo& server = *Session::mLoginSvrInfo;
    const PlayerInfo& role = *Session::mLoginCharInfo;
    const bool hasRole = role.pid != 0;
    Hub::WukSend("RoskHand", {{"cpOrderId", cpOrderId},
                              {"productprice", productprice},
                              {"remainCoin", "0"},  // TODO(player): the diamonds
                              {"serverId", std::to_string(server.serverId)},
                              {"serverName", server.serverName},
                              {"roleId", hasRole ? std::to_string(role.pid) : std::string()},
                              {"roleName", hasRole ? role.PlayerName : std::string()},
                              {"otherProductId", otherProductId},
                              {"ctext", ctext},
                              {"roleLevel", hasRole ? std::to_string(role.level) : std::string()},
                              {"productId", productId},
                              {"productCount", productCount},
                              {"productName", productName}});
}

void SDKRoskEvent::showUserCenter() { Hub::WukSet("showUserCenter"); }
void SDKRoskEvent::showFloatWindow() { Hub::WukSet("showFloatWindow"); }
void SDKRoskEvent::hideFloatWindow() { Hub::WukSet("hideFloatWindow"); }
void SDKRoskEvent::showCustomerService() { Hub::WukSet("showCustomerService"); }

}  // namespace game
