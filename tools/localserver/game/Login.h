#pragma once

#include "localserver/accounts/Accounts.h"
#include "localserver/game/Connection.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/wire/Messages.h"

namespace game::server {

/// From the open connection to the character in the world, and the pings all the while.
class Login {
public:
    Login(Router& router, const World& world, Accounts& accounts, Scenes& scenes,
          const Troubles& troubles);

private:
    void EnterServer(Connection& connection, const MsgEnterServerRequest& request);
    void CreateCharacter(Connection& connection, const MsgCreatePlayerRequest& request);
    void EnterGame(Connection& connection, std::int64_t characterId);

    const World& world_;
    Accounts& accounts_;
    Scenes& scenes_;
};

}  // namespace game::server
