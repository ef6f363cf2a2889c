#pragma once

#include "localserver/Features.h"

namespace game::server {

struct Character;

/// What a character is shown only once: stories, the steps of the tutorial, and the unlocking of
/// places on the world map.
class Sights {
public:
    explicit Sights(const Services& services);

    /// For a new character.
    void Prepare(Character& character) const;
    void Send(Connection& connection, const Character& character) const;

private:
    const World& world_;
    bool makesVeterans_ = false;  // new characters have seen everything
};

}  // namespace game::server
