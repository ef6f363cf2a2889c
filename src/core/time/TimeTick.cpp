/*
 * Logs the time between calls through one static time stamp that all tags share; the first call
 * sets it and so shows about zero.
 */
#include "core/time/TimeTick.h"

#include <chrono>

#include "core/util/Debuger.h"
#include "engine/base/Time.h"
#include "engine/base/Value.h"

namespace game {

void TimeTick::Print(std::string_view strTag) {
    static engine::Time::Date time = engine::Time::Now();
    const double seconds = std::chrono::duration<double>(engine::Time::Now() - time).count();
    Debuger::LogErrorFormat("间隔时间{0}ms\t{1}", engine::NumberText(seconds * 1000), strTag);
    // Read again after logging, so that the log call does not count towards the next interval.
    time = engine::Time::Now();
}

}  // namespace game
