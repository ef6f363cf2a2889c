#pragma once

namespace game {

/// Describes `UIParsing` and the records that it returns.
void DescribeParsing();

}  // namespace game
