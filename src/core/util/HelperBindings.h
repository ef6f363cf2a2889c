#pragma once

namespace game {

/// Describes the helpers, the configuration and the game state, for templates and scripts.
void DescribeCoreHelpers();

}  // namespace game
