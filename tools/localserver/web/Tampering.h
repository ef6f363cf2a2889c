#pragma once

#include <future>
#include <map>
#include <mutex>
#include <string>

#include "localserver/Clock.h"
#include "localserver/net/Poller.h"

namespace httplib {
struct Response;
}

namespace game::server {

/// What the web service was told to answer differently, by parts of the path. Any thread.
class Tampering {
public:
    Tampering(Clock& clock, Poller& poller) : clock_(clock), poller_(poller) {}

    /// Throws std::exception when it makes no sense of it.
    void Change(const std::string& pathPart, const std::string& what, const std::string& value);
    void Apply(const std::string& path, httplib::Response& response);

    /// How many answers are held back now.
    std::size_t HeldCount() const;
    /// Releases them all and holds none back any more.
    void End();

private:
    struct Orders {
        std::string members;  // JSON that goes over that of the answer
        int status = 0;
        double delaySeconds = 0;
        bool isHeld = false;
        bool isCut = false;  // in the middle
        bool isCorrupt = false;
    };
    struct Held {
        std::string path;
        std::promise<void> released;
    };

    void Hold(const std::string& path, const Orders& orders);
    void Release(const std::string& pathPart);

    Clock& clock_;
    Poller& poller_;
    mutable std::mutex mutex_;  // guards all below
    std::map<std::string, Orders> orders_;
    std::map<int, Held> held_;
    int lastHeld_ = 0;
    bool isOver_ = false;
};

}  // namespace game::server
