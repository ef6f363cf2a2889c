#pragma once

#include "localserver/Features.h"

namespace game::server {

/// Follows where players run and turn, tells the others, and takes them through portals.
class Movement {
public:
    explicit Movement(const Services& services);

private:
    void UsePortal(Connection& connection, int portal);
    void Move(Connection& connection, int scene, int hundredthsX, int hundredthsY);
    void Turn(Connection& connection, int direction);

    const World& world_;
    Scenes& scenes_;
};

}  // namespace game::server
