#pragma once

#include <cstdint>
#include <map>
#include <string>

#include "localserver/accounts/Accounts.h"
#include "localserver/game/Connection.h"
#include "localserver/game/Router.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/wire/Messages.h"

namespace game::server {

/// Sends players over to the cross server, which is a second port of this one, and back home.
class Crossing {
public:
    Crossing(Router& router, const World& world, Accounts& accounts, Scenes& scenes, int homePort,
             int crossPort);

private:
    void SendOver(Connection& connection);
    void Arrive(Connection& connection, const MsgEnterCrossGameExRequest& request);

    const World& world_;
    Accounts& accounts_;
    Scenes& scenes_;
    const int crossPort_;
    std::map<std::int64_t, std::int64_t> tokens_;  // by character; each lets one in
};

}  // namespace game::server
