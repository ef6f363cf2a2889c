#include "core/Bindings.h"

#include "core/BusBindings.h"
#include "core/HelperBindings.h"
#include "core/TimerBindings.h"

namespace game {

void DescribeCore() {
    DescribeBuses();
    DescribeTimers();
    DescribeCoreHelpers();
}

}  // namespace game
