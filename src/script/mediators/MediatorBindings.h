#pragma once

namespace game {

/// The scripts' data and features as the core calls them; both script layers may call them too.
void DescribeMediators();

}  // namespace game
