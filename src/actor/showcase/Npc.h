#pragma once

#include <string>

#include "engine/scene/Component.h"

namespace game {

/// Marks a non-player character of a scene. In the editor it keeps the scale of the scene unit
/// with its object's name at its radius; in the game it does nothing.
class Npc final : public engine::Component {
public:
    void OnFrame() override;

    std::string npcName;
    float radius = 1;
};

}  // namespace game
