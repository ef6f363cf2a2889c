#pragma once

namespace game {

/// Describes what scripts reach of the resources.
void DescribeResource();

}  // namespace game
