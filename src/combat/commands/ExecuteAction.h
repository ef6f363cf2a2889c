#pragma once

#include "combat/commands/Behaviours.h"

namespace game {

/// The command that calls the callback in its packet.
class ExecuteAction : public Behaviours {
public:
    using Behaviours::Behaviours;

    /// Completes also when the callback throws, and lets the exception pass.
    void Execute() override;
};

}  // namespace game
