#pragma once

namespace game {

/// Describes the tweens, number images, bars and self-moving widgets.
void DescribeMotion();

}  // namespace game
