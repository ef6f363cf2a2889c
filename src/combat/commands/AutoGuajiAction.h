#pragma once

#include "combat/commands/Behaviours.h"

namespace game {

/// The command that switches the auto battle. A change also ends the commands behind it.
class AutoGuajiAction : public Behaviours {
public:
    using Behaviours::Behaviours;

    void Execute() override;
};

}  // namespace game
