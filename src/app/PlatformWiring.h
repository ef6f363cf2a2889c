#pragma once

#include "app/Options.h"

namespace game {

/// Names the native side of this machine, and lets the layers below reach the platform's services.
void OpenPlatformDoors(const Options& options);

}  // namespace game
