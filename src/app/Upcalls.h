#pragma once

namespace game {

/// Sets the calls from lower to higher layers (`core/Upcall.h`).
void SetUpcalls();

}  // namespace game
