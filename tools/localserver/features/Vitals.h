#pragma once

#include "localserver/Features.h"

namespace game::server {

class Scenes;
struct Entity;
struct Player;

/// What follows from a player's calling, level and equipment: health, mana, attack, defence and
/// looks. Health and mana come back with time.
class Vitals {
public:
    explicit Vitals(const Services& services);

    /// After the equipment has changed.
    void Refresh(Player& player) const;
    /// Also restores health and mana.
    void LevelUp(Player& player) const;
    void SetMana(Entity& entity, int mana) const;
    /// Shows an item of equipment on a player, or with item 0 nothing of that kind.
    void Dress(Entity& entity, int kind, int item) const;

private:
    void Begin(Player& player) const;
    void Compute(Player& player) const;
    void SendBars(const Entity& entity) const;
    void Regenerate() const;

    const World& world_;
    Scenes& scenes_;
    Simulation& sim_;
};

}  // namespace game::server
