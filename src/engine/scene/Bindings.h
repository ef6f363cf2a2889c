#pragma once

namespace engine {

/// Describes scene objects, transforms and the value types, for templates and scripts.
void DescribeScene();

}  // namespace engine
