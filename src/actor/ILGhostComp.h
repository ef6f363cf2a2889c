#pragma once

#include "actor/GhostComp.h"

namespace game {

/// The base of components that are found by their `Text()`: the name of a core class, or the full
/// name of a class of the hot-update module.
class ILGhostComp : public GhostComp {
public:
    GhostCompType CompType() const override { return GhostCompType::Invalid; }
    void DisComp() override {}
};

}  // namespace game
