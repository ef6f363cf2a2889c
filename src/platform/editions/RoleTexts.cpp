/*
 * Gathers the character in play, its diamonds and the chosen server from the session into plain
 * texts for the editions' reports and payments.
 */
#include "platform/editions/RoleTexts.h"

#include <fmt/format.h>

#include "data/player/PlayerInfoMgr.h"
#include "net/socket/Session.h"

namespace game {

RoleTexts RoleTexts::Current(bool withRole) {
    RoleTexts texts;
    const PlayerInfo& role = *Session::mLoginCharInfo;
    // A `pid` of 0 counts as no character: name, level and id then stay "", "1" and "0", while
    // diamonds and server are filled in either way. Both session pointers must be set even with
    // `withRole` false.
    texts.hasRole = withRole && role.pid != 0;
    if (texts.hasRole) {
        texts.name = role.PlayerName;
        texts.level = std::to_string(role.level);
        texts.id = std::to_string(role.pid);
    }
    texts.diamonds = std::to_string(PlayerInfoMgr::Instance().mDiamonds());
    texts.serverId = std::to_string(Session::mLoginSvrInfo->serverId);
    texts.serverName = Session::mLoginSvrInfo->serverName;
    return texts;
}

std::string RoleTexts::LogLine() const {
    return fmt::format("角色名称={},角色等级={},角色ID={},角色余额={},服务器ID={},服务器名称={}",
                       name, level, id, diamonds, serverId, serverName);
}

}  // namespace game
