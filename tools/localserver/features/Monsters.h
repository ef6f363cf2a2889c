#pragma once

#include "localserver/Features.h"

namespace game::server {

/// Shows a player who enters a scene the monsters that stand there.
class Monsters {
public:
    explicit Monsters(const Services& services);
};

}  // namespace game::server
