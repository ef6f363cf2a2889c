#pragma once

namespace engine {

/// Describes colliders and bodies, for templates and scripts.
void DescribePhysics();

}  // namespace engine
