#include "core/Bindings.h"

#include "core/events/BusBindings.h"
#include "core/time/TimerBindings.h"
#include "core/util/HelperBindings.h"

namespace game {

void DescribeCore() {
    DescribeBuses();
    DescribeTimers();
    DescribeCoreHelpers();
}

}  // namespace game
