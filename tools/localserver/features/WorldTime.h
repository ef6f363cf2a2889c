#pragma once

#include "localserver/Features.h"

namespace game::server {

/// Tells a player who enters the game the server's time.
class WorldTime {
public:
    explicit WorldTime(const Services& services);
};

}  // namespace game::server
