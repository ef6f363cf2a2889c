#pragma once

#include "localserver/Features.h"

namespace game::server {

/// Answers pings, unless the order `pongs off` was given.
class Heartbeat {
public:
    explicit Heartbeat(const Services& services);

private:
    bool answersPings_ = true;
};

}  // namespace game::server
