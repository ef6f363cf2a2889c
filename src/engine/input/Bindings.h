#pragma once

namespace engine {

/// Describes what takes taps, for templates and scripts.
void DescribeInput();

}  // namespace engine
