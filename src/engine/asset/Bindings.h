#pragma once

namespace engine {

/// Describes bundles and texts for scripts.
void DescribeAssets();

}  // namespace engine
