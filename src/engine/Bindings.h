#pragma once

namespace engine {

/// Describes everything that templates and scripts reach of the engine, and the kinds of assets
/// that it can read. Once, before the first of them.
void DescribeEngine();

}  // namespace engine
