#pragma once

namespace engine {

/// Also registers the asset kind of post-processing profiles.
void DescribePost();

}  // namespace engine
