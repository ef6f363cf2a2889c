#pragma once

#include <httplib.h>

#include <mutex>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace game {

/// A web service that notes what it is asked and answers as it is told.
class WebService {
public:
    WebService() {
        service_.Post(".*", [this](const httplib::Request& request, httplib::Response& answer) {
            const std::lock_guard lock(lock_);
            asked_.push_back(request);
            answer.status = status;
            answer.set_content(reply, "text/plain");
        });
        service_.set_keep_alive_max_count(1);  // else its end waits for ours
        port_ = service_.bind_to_any_port("127.0.0.1");
        thread_ = std::thread([this] { service_.listen_after_bind(); });
        while (!service_.is_running()) std::this_thread::yield();
    }
    ~WebService() {
        service_.stop();
        thread_.join();
    }

    std::string Address(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(port_) + path;
    }

    /// What the service was asked since the last time.
    std::vector<httplib::Request> Asked() {
        const std::lock_guard lock(lock_);
        return std::exchange(asked_, {});
    }

    // Only changed while nobody asks.
    int status = 200;
    std::string reply = "{}";

private:
    httplib::Server service_;
    int port_ = 0;
    std::thread thread_;
    std::mutex lock_;
    std::vector<httplib::Request> asked_;  // guarded by the lock
};

}  // namespace game
