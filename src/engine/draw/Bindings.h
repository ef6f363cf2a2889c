#pragma once

namespace engine {

/// Describes cameras, lights and everything that they show, for templates and scripts.
void DescribeDraw();

}  // namespace engine
