#pragma once

namespace game {

/// Adds the operations of `VeltExtend`, and the tweens, to the classes of the engine that scripts
/// call them on.
void DescribeExtensions();
void DescribeTweenExtensions();

}  // namespace game
