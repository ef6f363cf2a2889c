/*
 * Turns the game's calls for the Rosk edition into calls of the host activity, by way of the proxy
 * manager. Reports and payments are completed with the character, server and diamonds that
 * RoleTexts reads from the session at that moment, so the session's server and character must be
 * set first. The other calls send just a method name.
 */
#include "platform/editions/SDKRoskEvent.h"

#include "core/util/Debuger.h"
#include "platform/editions/RoleTexts.h"
#include "platform/proxy/SDKProxyManager.h"

namespace game {

using Hub = SDKProxyManager;

void SDKRoskEvent::SwitchAccount() { Hub::WukSet("SwitchAccount"); }
void SDKRoskEvent::LoadingComple() { Hub::WukSet("LoadingComple"); }

// Sends what it is given and reads no session; RoskReportRoleInfo fills it from the character in
// play. The seven arguments share one type, so the compiler does not notice two that are swapped.
void SDKRoskEvent::ReportRoleInfo(SdkText roleName, SdkText roleLevel, SdkText roleId,
                                  SdkText serverId, SdkText serverName, SdkText remainCoin,
                                  SdkText reportType) {
    Hub::WukSend("ReportRoleInfo", {{"serverId", serverId},
                                    {"serverName", serverName},
                                    {"roleLevel", roleLevel},
                                    {"roleId", roleId},
                                    {"roleName", roleName},
                                    {"remainCoin", remainCoin},
                                    {"reportType", reportType}});
}

void SDKRoskEvent::RoskReportRoleInfo(PlatformConfig reportType) {
    // While a server is being chosen the session's character must not be reported, even if it
    // holds one. The report then carries name "", level "1" and id "0", with the real server and
    // diamonds.
    const auto role = RoleTexts::Current(reportType != PlatformConfig::OP_SELEC_SERVICE);
    // The host gets the enumerator's number as text, so renumbering PlatformConfig would change
    // what is reported.
    const std::string type = std::to_string(static_cast<int>(reportType));
    Debuger::PrintLog(role.LogLine() + ",上报类型=" + type);
    ReportRoleInfo(role.name, role.level, role.id, role.serverId, role.serverName, role.diamonds,
                   type);
}

void SDKRoskEvent::RoskHandRequest(SdkText cpOrderId, SdkText productprice, SdkText otherProductId,
                                   SdkText ctext, SdkText productId, SdkText productCount,
                                   SdkText productName) {
    const auto role = RoleTexts::Current();
    // Price, product and order come from the caller, the rest from the session. Without a
    // character id and level go out as empty texts here, not as the "0" and "1" that a report
    // would carry.
    Hub::WukSend("RoskHand", {{"cpOrderId", cpOrderId},
                              {"productprice", productprice},
                              {"remainCoin", role.diamonds},
                              {"serverId", role.serverId},
                              {"serverName", role.serverName},
                              {"roleId", role.hasRole ? role.id : ""},
                              {"roleName", role.name},
                              {"otherProductId", otherProductId},
                              {"ctext", ctext},
                              {"roleLevel", role.hasRole ? role.level : ""},
                              {"productId", productId},
                              {"productCount", productCount},
                              {"productName", productName}});
}

void SDKRoskEvent::showUserCenter() { Hub::WukSet("showUserCenter"); }
void SDKRoskEvent::showFloatWindow() { Hub::WukSet("showFloatWindow"); }
void SDKRoskEvent::hideFloatWindow() { Hub::WukSet("hideFloatWindow"); }
void SDKRoskEvent::showCustomerService() { Hub::WukSet("showCustomerService"); }

}  // namespace game
