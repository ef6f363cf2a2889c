#pragma once

namespace engine {

/// Describes state machines, clip players and what they play, for templates and scripts.
void DescribeAnim();

}  // namespace engine
