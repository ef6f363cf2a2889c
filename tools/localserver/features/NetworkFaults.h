#pragma once

#include "localserver/Features.h"

namespace game::server {

/// The orders that make the game connections slow, broken or unreachable.
class NetworkFaults {
public:
    explicit NetworkFaults(const Services& services);
};

}  // namespace game::server
