#pragma once

#include <functional>
#include <mutex>
#include <optional>
#include <vector>

namespace game::server {

/// Something with a socket that the poller watches.
class Watched {
public:
    virtual ~Watched() = default;
    virtual int Socket() const = 0;
    /// What it waits for now, as poll() names it.
    virtual short Events() const = 0;
    virtual void OnReady() = 0;
};

/// Lets one thread wait for all sockets at once, and for calls from other threads.
class Poller {
public:
    Poller();
    ~Poller();
    Poller(const Poller&) = delete;
    Poller& operator=(const Poller&) = delete;

    void Add(Watched& watched) { watched_.push_back(&watched); }
    void Remove(const Watched& watched) { std::erase(watched_, &watched); }

    /// Serves what is ready; at the latest it returns after so many seconds.
    void Wait(std::optional<double> seconds);

    /// The call runs in the next `Wait`. Any thread.
    void Post(std::function<void()> call);
    /// Ends a `Wait`. Any thread, and signal handlers.
    void Wake();

private:
    std::vector<Watched*> watched_;
    int wakeSockets_[2];  // a pair: what is written to the second wakes the first
    std::mutex mutex_;
    std::vector<std::function<void()>> posted_;  // guarded by mutex_
};

}  // namespace game::server
