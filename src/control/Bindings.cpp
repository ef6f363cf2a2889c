#include "control/Bindings.h"

#include "control/input/FullScreenOption.h"
#include "engine/lua/Describe.h"

namespace game {

void DescribeControl() { engine::Describe<FullScreenOption>("FullScreenOption"); }

}  // namespace game
