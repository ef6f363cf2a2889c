/*
 * Registers the script bindings of the whole control layer by calling the function of each of its
 * areas in turn.
 */
#include "control/Bindings.h"

#include "control/camera/Bindings.h"
#include "control/input/Bindings.h"
#include "control/movement/Bindings.h"
#include "control/player/Bindings.h"
#include "control/targeting/Bindings.h"

namespace game {

void DescribeControl() {
    DescribeControlCamera();
    DescribeControlInput();
    DescribeControlMovement();
    DescribeControlPlayer();
    DescribeControlTargeting();
}

}  // namespace game
