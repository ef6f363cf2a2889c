#pragma once

#include "combat/commands/Behaviours.h"

namespace game {

/// The base of the hot-update module's commands.
class ILActionDerive : public Behaviours {
public:
    using Behaviours::Behaviours;

    /// From now on hot-update classes may derive from it.
    static void RegisterAdaptor();
};

}  // namespace game
