#pragma once

#include "localserver/Features.h"

namespace game::server {

/// The order `announce`: a line that scrolls across every player's screen.
class Announcements {
public:
    explicit Announcements(const Services& services);
};

}  // namespace game::server
