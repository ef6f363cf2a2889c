#include "core/time/TimeTick.h"

#include <utility>

#include "core/time/DateTime.h"
#include "core/util/Debuger.h"
#include "engine/base/Value.h"

namespace game {

void TimeTick::Print(std::string_view strTag) {
    static DateTime time = DateTime::Now();
    const double seconds = DateTime::Now() - time;
    Debuger::LogErrorFormat("间隔时间{0}ms\t{1}", engine::NumberText(seconds * 1000), strTag);
    time = DateTime::Now();
}

}  // namespace game
