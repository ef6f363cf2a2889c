#pragma once

namespace game {

/// The window manager, the bases of windows and what stands on "UIRoot".
void DescribeWindows();

}  // namespace game
