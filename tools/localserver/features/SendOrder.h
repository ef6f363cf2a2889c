#pragma once

#include "localserver/Features.h"

namespace game::server {

/// The order `send`, which sends any message, given as JSON, on all game connections.
class SendOrder {
public:
    explicit SendOrder(const Services& services);
};

}  // namespace game::server
