#pragma once

#include <string>

#include "localserver/accounts/Accounts.h"
#include "localserver/game/Scenes.h"
#include "localserver/game/World.h"
#include "localserver/web/WebServer.h"

namespace game::server {

/// Logging in to an account, and the servers that it can play on.
void AddAccountCalls(WebServer& web, Accounts& accounts, const World& world, const Scenes& scenes,
                     int gamePort, const std::string& signSalt);

}  // namespace game::server
