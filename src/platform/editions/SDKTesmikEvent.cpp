#include "platform/editions/SDKTesmikEvent.h"

#include "net/socket/Session.h"
#include "platform/proxy/SDKProxyManager.h"

namespace game {

void SDKTesmikEvent::TesmikHandRequest(SdkText cpOrderId, SdkText productprice, SdkText ctext,
                                       SdkText productId, SdkText productName) {
    const PlayerInfo& role = *Session::mLoginCharInfo;
    const bool hasRole = role.pid != 0;
    SDKProxyManager::WukSend("TesmikHandRequest",
                             {{"cpOrderId", cpOrderId},
                              {"productprice", productprice},
                              {"serverId", std::to_string(Session::mLoginSvrInfo->serverId)},
                              {"roleName", hasRole ? role.PlayerName : std::string()},
                              {"ctext", ctext},
                              {"roleLevel", hasRole ? std::to_string(role.level) : "1"},
                              {"productId", productId},
                              {"productName", productName}});
}

}  // namespace game
