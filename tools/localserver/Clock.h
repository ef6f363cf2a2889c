#pragma once

#include <atomic>
#include <functional>
#include <map>
#include <optional>

namespace game::server {

/// The server's time in seconds since 1970. It begins as the machine's, and does not leap when
/// that is set. A client with a fixed clock tells another one; from then on it stands still between
/// two tellings.
class Clock {
public:
    Clock();

    double Now() const;  // any thread
    bool IsTold() const { return told_ >= 0; }

    void Tell(double now);
    /// Back to the time that it began with.
    void Release();

    void After(double seconds, std::function<void()> action);
    /// Runs what is due, in the order of its time.
    void RunDue();
    /// Real seconds until something is due; nothing when that cannot happen by itself.
    std::optional<double> UntilNext() const;

private:
    /// What waits keeps its distance when the clock leaps from one time to another.
    void Shift(double seconds);

    const double bootedAt_;
    std::atomic<double> told_ = -1;
    std::multimap<double, std::function<void()>> waiting_;
};

}  // namespace game::server
