#pragma once

namespace game {

void DescribeExtFacade();

}  // namespace game
