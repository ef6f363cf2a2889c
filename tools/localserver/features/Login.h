#pragma once

#include <cstdint>

#include "localserver/Features.h"
#include "localserver/accounts/Accounts.h"
#include "localserver/wire/Messages.h"

namespace game::server {

class Sights;

/// From the open connection to the character in the world.
class Login {
public:
    explicit Login(const Services& services);

private:
    void EnterServer(Connection& connection, const MsgEnterServerRequest& request);
    ErrorCode WhyNotNamed(const std::string& name) const;
    void CreateCharacter(Connection& connection, const MsgCreatePlayerRequest& request);
    void EnterGame(Connection& connection, std::int64_t characterId);

    const World& world_;
    Accounts& accounts_;
    Scenes& scenes_;
    Sights& sights_;
};

}  // namespace game::server
