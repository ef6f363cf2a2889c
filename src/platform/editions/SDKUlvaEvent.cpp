/*
 * Turns the game's calls for the Ulva edition into calls of the host activity, by way of the proxy
 * manager. Apart from the login, which looks at the game session, the methods read nothing
 * themselves: server, role and user come from the caller. What the edition answers is handled in
 * SDKUlvaProxyEvent.
 */
#include "platform/editions/SDKUlvaEvent.h"

#include "platform/proxy/SDKProxyManager.h"
#include "session/GameMain.h"

namespace game {

using Hub = SDKProxyManager;

void SDKUlvaEvent::LoginReq() {
    const GameMain* session = GameMain::Instance();
    // Before the session exists the login counts as the first one, too. The host gets "0" for the
    // first and "1" for a later one, such as after a return to the login window within the same
    // run.
    const bool isFirst = session == nullptr || session->IsFirstStartGameFage;
    Hub::WukSet("UlvaLoginRequest", isFirst ? "0" : "1");
}

void SDKUlvaEvent::InitUlvaServiceInfo(SdkText serverid, SdkText roleid, SdkText sdkuid) {
    // The server's key is `serverId` here and in MoreHandRequest, but `serverid` in the other
    // messages. JSON names are case-sensitive, so the spellings cannot be unified on this side
    // alone.
    Hub::WukSend("InitUlvaServiceInfo",
                 {{"serverId", serverid}, {"roleid", roleid}, {"sdkuid", sdkuid}});
}

void SDKUlvaEvent::OpenFacebook(SdkText serverid, SdkText pid, SdkText ctext, SdkText sdkuid) {
    // The game's `pid` travels as `roleid`, as in the messages below.
    Hub::WukSend("OpenFacebook",
                 {{"serverid", serverid}, {"roleid", pid}, {"ctext", ctext}, {"sdkuid", sdkuid}});
}

void SDKUlvaEvent::OpenAppstore() { Hub::WukSet("GoToAppstore"); }

void SDKUlvaEvent::GetCustomerService(SdkText serverid, SdkText pid, SdkText sdkuid) {
    Hub::WukSend("GetCustomerService",
                 {{"serverid", serverid}, {"roleid", pid}, {"sdkuid", sdkuid}});
}

void SDKUlvaEvent::UlvaUserDetail(SdkText serverid, SdkText pid) {
    Hub::WukSend("UlvaUserDetail", {{"serverid", serverid}, {"roleid", pid}});
}

void SDKUlvaEvent::UlvaHandRequest(SdkText serverid, SdkText pid, SdkText cash, SdkText productName,
                                   SdkText productid, SdkText cpOrderId, SdkText cpNotifyUrl,
                                   SdkText ctext, SdkText sdkuid) {
    // Some keys differ from the arguments: `cash` goes out as `amount` and `pid` as `roleid`.
    Hub::WukSend("UlvaHand", {{"serverid", serverid},
                              {"roleid", pid},
                              {"amount", cash},
                              {"productName", productName},
                              {"productid", productid},
                              {"cpOrderId", cpOrderId},
                              {"cpNotifyUrl", cpNotifyUrl},
                              {"ctext", ctext},
                              {"sdkuid", sdkuid}});
}

void SDKUlvaEvent::MoreHandRequest(SdkText serverid, SdkText pid, SdkText ctext, SdkText sdkuid) {
    Hub::WukSend("MoreHand",
                 {{"serverId", serverid}, {"roleid", pid}, {"ctext", ctext}, {"sdkuid", sdkuid}});
}

void SDKUlvaEvent::UlvaShowView(SdkText serverid, SdkText pid, SdkText mcount) {
    // `mcount` is sent as `count`, a text like the others.
    Hub::WukSend("UlvaShowView", {{"serverid", serverid}, {"roleid", pid}, {"count", mcount}});
}

}  // namespace game
