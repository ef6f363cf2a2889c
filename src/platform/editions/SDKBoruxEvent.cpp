/*
 * Turns the game's calls for the Borux edition into calls of the host activity, by way of the
 * proxy manager. Plain requests go out as a bare method name, reports and payments as a name with
 * a JSON message. No state is kept here.
 */
#include "platform/editions/SDKBoruxEvent.h"

#include <fmt/format.h>

#include "core/util/Debuger.h"
#include "net/socket/Session.h"
#include "platform/proxy/SDKProxyManager.h"

namespace game {

using Hub = SDKProxyManager;

namespace {

// Server 7 becomes "vtrmobile_s7".
std::string ServerTag(std::string_view serverId) { return fmt::format("vtrmobile_s{}", serverId); }

// Shared by both reports; `moment` appears only in the log, `method` is what the host is asked
// for. A server must have been chosen before, since its id is read from the session.
void Report(const char* method, std::string_view moment) {
    const std::string serverId = std::to_string(Session::mLoginSvrInfo->serverId);
    Debuger::PrintLog(fmt::format("{} 上报信息接口 服务器id={}", moment, serverId));
    Hub::WukSend(method, {{"serverId", ServerTag(serverId)}});
}

}  // namespace

void SDKBoruxEvent::Login() { Hub::WukSet("Login"); }
void SDKBoruxEvent::SwitchAccount() { Hub::WukSet("SwitchAccount"); }
void SDKBoruxEvent::Logout() { Hub::WukSet("Logout"); }
void SDKBoruxEvent::CreateRole() { Report("ReportCreateRoleInfo", "创角"); }
void SDKBoruxEvent::EnterGame() { Report("ReportEnterGameInfo", "进入游戏"); }

void SDKBoruxEvent::BoruxHandRequest(SdkText money, SdkText orderId, SdkText pid, SdkText productId,
                                     SdkText serverId, SdkText callbackInfo) {
    // Order id and callback info are masked because a payment could be claimed with them. The ""
    // for a missing argument serves the log alone; the message below gets the argument as it came.
    Debuger::PrintLog(
        fmt::format("BoruxHandRequest callback(args): money={},orderId=***,pir={},productid={},"
                    "serverId={},callbackInfo=***",
                    money.value_or(""), pid.value_or(""), productId.value_or(""),
                    ServerTag(serverId.value_or(""))));
    Hub::WukSend("BoruxHandRequest", {{"money", money},
                                      {"orderId", orderId},
                                      {"pid", pid},
                                      {"productId", productId},
                                      {"serverId", serverId},
                                      {"callbackInfo", callbackInfo}});
}

std::string SDKBoruxEvent::GetBoruxVipInfo() { return Hub::WukGet("GetORUXType"); }
// Gives nothing back to the caller; SDKBoruxProxyEvent handles an event named `getORUXInfoAsync`.
void SDKBoruxEvent::GetORUXInfoAnync() { Hub::WukSet("GetORUXInfoAnync"); }

}  // namespace game
