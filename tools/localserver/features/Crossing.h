#pragma once

#include <cstdint>
#include <map>

#include "localserver/Features.h"
#include "localserver/wire/Messages.h"

namespace game::server {

class Sights;

/// Sends players over to the cross server, which is a second port of this one, and back home.
class Crossing {
public:
    explicit Crossing(const Services& services);

private:
    void SendOver(Connection& connection);
    void Arrive(Connection& connection, const MsgEnterCrossGameExRequest& request);

    const World& world_;
    Accounts& accounts_;
    Scenes& scenes_;
    const Sights& sights_;
    const int crossPort_;
    std::map<std::int64_t, std::int64_t> tokens_;  // by character; each lets one in
};

}  // namespace game::server
