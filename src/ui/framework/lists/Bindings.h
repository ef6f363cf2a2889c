#pragma once

namespace game {

/// Describes the lists, menus and helpers of scroll views.
void DescribeLists();

}  // namespace game
