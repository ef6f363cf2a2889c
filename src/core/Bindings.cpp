#include "core/Bindings.h"

#include "core/events/BusBindings.h"
#include "core/util/HelperBindings.h"
#include "core/time/TimerBindings.h"

namespace game {

void DescribeCore() {
    DescribeBuses();
    DescribeTimers();
    DescribeCoreHelpers();
}

}  // namespace game
