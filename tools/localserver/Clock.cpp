#include "localserver/Clock.h"

#include <time.h>

#include <algorithm>
#include <utility>

namespace game::server {

namespace {

double SecondsBy(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

}  // namespace

// CLOCK_BOOTTIME also counts while the machine sleeps, and is never set.
Clock::Clock() : bootedAt_(SecondsBy(CLOCK_REALTIME) - SecondsBy(CLOCK_BOOTTIME)) {}

double Clock::Now() const {
    const double told = told_;
    if (told >= 0) return told;
    return bootedAt_ + SecondsBy(CLOCK_BOOTTIME);
}

void Clock::Tell(double now) {
    if (!IsTold()) Shift(now - Now());
    told_ = now;
}

void Clock::Release() {
    const double before = Now();
    told_ = -1;
    Shift(Now() - before);
}

void Clock::Shift(double seconds) {
    std::multimap<double, std::function<void()>> shifted;
    for (auto& [time, action] : waiting_) shifted.emplace(time + seconds, std::move(action));
    waiting_ = std::move(shifted);
}

void Clock::After(double seconds, std::function<void()> action) {
    waiting_.emplace(Now() + seconds, std::move(action));
}

void Clock::RunDue() {
    while (!waiting_.empty() && waiting_.begin()->first <= Now()) {
        const auto action = std::move(waiting_.begin()->second);
        waiting_.erase(waiting_.begin());
        action();
    }
}

std::optional<double> Clock::UntilNext() const {
    if (waiting_.empty() || IsTold()) return std::nullopt;
    return std::max(0.0, waiting_.begin()->first - Now());
}

}  // namespace game::server
