#pragma once

namespace game {

/// Describes hit timing, damage numbers and buffs for templates and scripts.
void DescribeHits();

}  // namespace game
