#pragma once

namespace game {

void DescribeActor();

}  // namespace game
