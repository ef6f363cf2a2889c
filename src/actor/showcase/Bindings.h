#pragma once

namespace game {

void DescribeActorShowcase();

}  // namespace game
