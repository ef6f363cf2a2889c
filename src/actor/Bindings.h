#pragma once

namespace game {

void DescribeActor();
void DescribeActorEnums();

}  // namespace game
