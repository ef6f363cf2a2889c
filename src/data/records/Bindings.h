#pragma once

namespace game {

/// The plain records that scripts fill and read.
void DescribeRecords();

}  // namespace game
