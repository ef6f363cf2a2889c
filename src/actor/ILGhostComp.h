#pragma once

#include <string>

#include "actor/GhostComp.h"

namespace game {

/// The base of components that are found by their `Text()`: the name of a core class, or the full
/// name of a class of the hot-update module.
class ILGhostComp : public GhostComp {
public:
    GhostCompType CompType() const override { return GhostCompType::Invalid; }
    void DisComp() override {}
    virtual bool IsNamed(const std::string& name) const { return Text() == name; }
};

}  // namespace game
