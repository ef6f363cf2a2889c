#pragma once

namespace game {

/// Describes skills and the combat state for templates and scripts.
void DescribeSkills();

}  // namespace game
