#pragma once

namespace game {

class PlayerMoveControl;

/// Numbers the orders to the local player. Whatever goes on later for an order (a walk after a
/// swing, the next step of a pick-up) keeps its number, and is void once that is not the latest.
class PlayerOrders {
public:
    explicit PlayerOrders(PlayerMoveControl& player) : player_(player) {}

    /// Ends the present fight with its waiting skill, the target-point marker and a running path
    /// search. Returns the new number. Running commands stay, and for a moment also the path that
    /// the player walks, so that he does not halt before the next one.
    unsigned Begin();
    /// An order to use a skill. The fight goes on with it, and the waiting skill stays until the
    /// new one takes its place.
    unsigned BeginSkill();

    /// No two players share a number. 0 before the first order.
    unsigned Latest() const { return latest_; }

private:
    PlayerMoveControl& player_;
    unsigned latest_ = 0;
};

}  // namespace game
