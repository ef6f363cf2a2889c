#pragma once

namespace game {

class PlayerMoveControl;

/// Numbers the orders to the local player. Whatever goes on later for an order (a walk after a
/// swing, the next step of a pick-up) keeps its number, and is void once that is not the latest.
class PlayerOrders {
public:
    explicit PlayerOrders(PlayerMoveControl& player);

    /// Drops the waiting skill, the target-point marker and a running path search. Returns the new
    /// number. A path that the player already walks stays, and so do running commands.
    unsigned Begin();
    unsigned Latest() const { return latest_; }

private:
    PlayerMoveControl& player_;
    unsigned latest_ = 0;
};

}  // namespace game
