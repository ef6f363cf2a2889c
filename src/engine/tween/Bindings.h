#pragma once

namespace engine {

/// What scripts reach of tweens and sequences.
void DescribeTweens();

}  // namespace engine
