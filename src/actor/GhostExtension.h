#pragma once

#include <cstdint>

#include "actor/GhostEnums.h"

namespace game {

class Ghost;

/// Further operations that scripts call as methods of an actor.
class GhostExtension {
public:
    // These two throw without an actor.
    static GhostType GetGhostType(const Ghost* ghost);
    static std::int64_t GetProp(const Ghost* ghost, int type);
    /// Whether the server forbids that behaviour (moving, skills, items); false without an actor.
    static bool IsForbiddenBehavior(const Ghost* ghost, int bit);
    static void SetPkStateNameColor(const Ghost*) {}
};

}  // namespace game
