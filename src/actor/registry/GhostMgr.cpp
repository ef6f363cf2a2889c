#include "actor/registry/GhostMgr.h"

#include "data/player/PlayerInfoMgr.h"
#include "net/messages/MessageFields.h"
#include "net/messages/NetMsgEventManager.h"
#include "net/messages/SceneMessages.h"
#include "net/socket/Session.h"
#include "net/web/HttpMsgUtils.h"

namespace game {

void GhostMgr::Init() {
    NetMsgEventManager::Instance().RegistEvent(
        MC_Scene, "GhostMgr", NetMsgEventHandler::To<&GhostMgr::HandleMessage_MC_Scene>(this));
}

void GhostMgr::HandleMessage_MC_Scene(MsgPacket& netParam) {
    if (netParam.msgID != MsgMapSelfEnterNotify::Id) return;
    const auto entered = Pop<MsgMapSelfEnterNotify>(netParam);
    SetPlayerEid(entered.eid);
    Session::mLoginCharInfo->sceneid = entered.sceneid;
    PlayerInfoMgr::Instance().setPlayerInfo(Session::mLoginCharInfo);
    HttpMsgUtils::PlayerID = Session::mLoginCharInfo->pid;
    // TODO(maps): load the scene, which calls PlayerInfoMgr.clearSceneProp, and place the player
}

}  // namespace game
