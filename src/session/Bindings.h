#pragma once

namespace game {

/// What scripts, templates and calls by name reach of this folder.
void DescribeSession();

}  // namespace game
