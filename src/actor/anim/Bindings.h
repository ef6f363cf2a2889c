#pragma once

namespace game {

void DescribeActorAnim();

}  // namespace game
