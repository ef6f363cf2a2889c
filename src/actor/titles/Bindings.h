#pragma once

namespace game {

void DescribeHeadTitles();

}  // namespace game
