#pragma once

namespace game {

/// Describes the sounds of the game for templates and scripts.
void DescribeAudio();

}  // namespace game
