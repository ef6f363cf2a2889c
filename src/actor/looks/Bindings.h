#pragma once

namespace game {

void DescribeActorLooks();

}  // namespace game
