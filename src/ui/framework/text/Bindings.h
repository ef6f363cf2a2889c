#pragma once

namespace game {

/// Describes the text widgets and `UIDataMgr` for templates and scripts.
void DescribeTexts();

}  // namespace game
