#pragma once

namespace game {

void DescribeActorRegistry();

}  // namespace game
