#pragma once

#include <condition_variable>
#include <cstddef>
#include <map>
#include <mutex>
#include <optional>
#include <set>
#include <string>

#include "localserver/Clock.h"
#include "localserver/net/Poller.h"

namespace httplib {
struct Request;
struct Response;
}  // namespace httplib

namespace game::server {

/// What the web service was told to answer differently, by parts of the path. Any thread.
class Tampering {
public:
    Tampering(Clock& clock, Poller& poller) : clock_(clock), poller_(poller) {}

    /// Throws std::exception when it makes no sense of it.
    void Change(const std::string& pathPart, const std::string& what, const std::string& value);
    void Apply(const httplib::Request& request, httplib::Response& response);

    /// How many answers are held back now from clients that still wait for them.
    std::ptrdiff_t HeldCount() const;
    /// Releases them all and holds none back any more.
    void End();

private:
    /// How the body goes out. The faulty ones end, or fall silent, in its middle, or never end.
    enum class Body { Whole, Cut, Stalled, Endless };
    struct Orders {
        std::string members;  // JSON that goes over that of the answer
        std::string text;     // in place of the whole answer
        int status = 0;
        double delaySeconds = 0;
        bool isHeld = false;
        Body body = Body::Whole;
        bool isCorrupt = false;
        bool ignoresRange = false;
        bool isOnce = false;          // for each path
        std::set<std::string> spent;  // the paths that have had their turn
    };
    struct Held {
        std::string path;
        int socket = -1;  // until its thread waits
    };

    void Spoil(const httplib::Request& request, Body how, int stall, httplib::Response& response);
    /// Together with reading the order, under the same lock, so that a release in between counts.
    int BeginHold(const std::string& path);
    /// Returns after that time, when it is released, or when the client has given up.
    void Hold(int number, int socket, std::optional<double> seconds = {});
    void Release(const std::string& pathPart);

    Clock& clock_;
    Poller& poller_;
    mutable std::mutex mutex_;  // guards all below
    std::map<std::string, Orders> orders_;
    std::map<int, Held> held_;
    std::condition_variable released_;
    int lastHeld_ = 0;
    bool isOver_ = false;
};

}  // namespace game::server
