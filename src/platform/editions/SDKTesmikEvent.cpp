/*
 * Reports a new character and asks for payments in the Tesmik edition. Both calls take a fresh
 * snapshot of character and server from the session and send it to the host activity as one JSON
 * message.
 */
#include "platform/editions/SDKTesmikEvent.h"

#include "core/util/Debuger.h"
#include "platform/editions/RoleTexts.h"
#include "platform/proxy/SDKProxyManager.h"

namespace game {

void SDKTesmikEvent::CreateRole() {
    // Should the session hold no character yet, the report still goes out, with an empty name,
    // level "1" and id "0".
    const auto role = RoleTexts::Current();
    Debuger::PrintLog(role.LogLine());
    SDKProxyManager::WukSend("ReportCreateRoleInfo", {{"serverId", role.serverId},
                                                      {"serverName", role.serverName},
                                                      {"roleLevel", role.level},
                                                      {"roleId", role.id},
                                                      {"roleName", role.name}});
}

// Here `ctext` stands before the product, whereas `SdkManager::TesmikHandRequest` takes it last.
// All are of one type, so a wrong order would compile and send the texts under the wrong names.
void SDKTesmikEvent::TesmikHandRequest(SdkText cpOrderId, SdkText productprice, SdkText ctext,
                                       SdkText productId, SdkText productName) {
    const auto role = RoleTexts::Current();
    SDKProxyManager::WukSend("TesmikHandRequest", {{"cpOrderId", cpOrderId},
                                                   {"productprice", productprice},
                                                   {"serverId", role.serverId},
                                                   {"roleName", role.name},
                                                   {"ctext", ctext},
                                                   {"roleLevel", role.level},
                                                   {"productId", productId},
                                                   {"productName", productName}});
}

}  // namespace game
