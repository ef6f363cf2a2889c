#pragma once

namespace game {

/// Describes the components that the templates of notices carry.
void DescribeNoticeItems();

}  // namespace game
