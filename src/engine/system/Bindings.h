#pragma once

namespace engine {

/// Describes what scripts reach of the machine, the player's input and the process.
void DescribeSystem();

}  // namespace engine
