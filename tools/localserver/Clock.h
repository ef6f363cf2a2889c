#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <optional>

namespace game::server {

/// The server's time in seconds since 1970. It is the machine's until a client with a fixed clock
/// tells another one; from then on it stands still between two tellings.
class Clock {
public:
    double Now() const;  // any thread
    bool IsTold() const { return told_ >= 0; }

    void Tell(double now);
    /// Back to the machine's time.
    void Release();

    void After(double seconds, std::function<void()> action);
    /// Runs what is due, in the order of its time.
    void RunDue();
    /// Real seconds until something is due; nothing when that cannot happen by itself.
    std::optional<double> UntilNext() const;

private:
    /// What waits keeps its distance when the clock leaps from one time to another.
    void Shift(double seconds);

    std::atomic<double> told_ = -1;
    std::multimap<double, std::function<void()>> waiting_;
};

}  // namespace game::server
