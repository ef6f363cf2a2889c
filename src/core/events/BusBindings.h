#pragma once

namespace game {

/// Describes what scripts reach of the logger and the event buses.
void DescribeBuses();

}  // namespace game
