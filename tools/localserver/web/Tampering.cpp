#include "localserver/web/Tampering.h"

#include <httplib.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>

#include <algorithm>
#include <chrono>
#include <filesystem>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <utility>
#include <vector>

namespace game::server {

namespace {

bool IsPort(decltype(getpeername) ask, int socket, int port) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    return ask(socket, reinterpret_cast<sockaddr*>(&address), &size) == 0 &&
           address.sin_family == AF_INET && ntohs(address.sin_port) == port;
}

/// The library keeps the connection of a request to itself. -1 when it is gone.
int SocketOf(const httplib::Request& request) {
    for (const auto& each : std::filesystem::directory_iterator("/proc/self/fd")) {
        const int socket = std::stoi(each.path().filename());
        if (IsPort(getpeername, socket, request.remote_port) &&
            IsPort(getsockname, socket, request.local_port)) {
            return socket;
        }
    }
    return -1;
}

bool IsConnected(int socket) {
    pollfd one{.fd = socket, .events = POLLRDHUP, .revents = 0};
    return socket >= 0 && poll(&one, 1, 0) == 0;
}

}  // namespace

void Tampering::Change(const std::string& pathPart, const std::string& what,
                       const std::string& value) {
    if (what == "normal") {
        {
            const std::scoped_lock lock(mutex_);
            orders_.erase(pathPart);
        }
        return Release(pathPart);
    }
    const std::scoped_lock lock(mutex_);
    Orders& orders = orders_[pathPart];
    if (what == "answer") {
        orders.members = nlohmann::ordered_json::parse(value).dump();
    } else if (what == "body") {
        orders.text = value;
    } else if (what == "status") {
        orders.status = std::stoi(value);
    } else if (what == "delay") {
        orders.delaySeconds = std::stod(value);
    } else if (what == "hold") {
        orders.isHeld = true;
    } else if (what == "cut") {
        orders.body = Body::Cut;
    } else if (what == "stall") {
        orders.body = Body::Stalled;
    } else if (what == "endless") {
        orders.body = Body::Endless;
    } else if (what == "norange") {
        orders.ignoresRange = true;
    } else if (what == "once") {
        orders.isOnce = true;
    } else if (what == "corrupt") {
        orders.isCorrupt = true;
    } else {
        throw std::runtime_error("the web service cannot " + what);
    }
}

void Tampering::Apply(const httplib::Request& request, httplib::Response& response) {
    const std::string& path = request.path;
    struct Turn {
        Orders orders;
        int hold;   // of the whole answer
        int stall;  // in the middle of its body
    };
    std::vector<Turn> all;
    {
        const std::scoped_lock lock(mutex_);
        for (auto& [part, orders] : orders_) {
            if (path.find(part) == std::string::npos) continue;
            if (orders.isOnce && !orders.spent.insert(request.method + path).second) continue;
            const bool isHeld = orders.isHeld || orders.delaySeconds > 0;
            all.push_back({orders, isHeld ? BeginHold(path) : 0,
                           orders.body == Body::Stalled ? BeginHold(path) : 0});
        }
    }
    for (const auto& [orders, hold, stall] : all) {
        if (!orders.members.empty()) {
            auto answer = nlohmann::ordered_json::parse(response.body);
            answer.merge_patch(nlohmann::ordered_json::parse(orders.members));
            response.body = answer.dump();
        }
        if (!orders.text.empty()) response.body = orders.text;
        if (orders.status != 0) response.status = orders.status;
        if (orders.isCorrupt) {
            for (std::size_t i = response.body.size() / 2; i < response.body.size(); i += 100) {
                response.body[i] ^= 0x55;
            }
        }
        if (orders.isHeld) {
            Hold(hold, SocketOf(request));
        } else if (orders.delaySeconds > 0) {
            Hold(hold, SocketOf(request), orders.delaySeconds);
        }
        // The library cuts the body to the range after this call.
        if (orders.ignoresRange) const_cast<httplib::Request&>(request).ranges.clear();
        if (orders.body != Body::Whole && !response.body.empty())
            Spoil(request, orders.body, stall, response);
    }
}

void Tampering::Spoil(const httplib::Request& request, Body how, int stall,
                      httplib::Response& response) {
    constexpr char kType[] = "application/octet-stream";
    const std::string body = std::exchange(response.body, {});
    response.headers.erase("Content-Type");
    if (how == Body::Endless) {
        std::string piece = body;
        piece.resize(std::max<std::size_t>(piece.size(), 1 << 16), ' ');
        response.set_chunked_content_provider(kType, [piece](std::size_t, httplib::DataSink& sink) {
            return sink.write(piece.data(), piece.size());
        });
        return;
    }
    // The body is sent when the request may be gone.
    response.set_content_provider(
        body.size(), kType,
        [this, stall, socket = SocketOf(request), how, body](std::size_t offset, std::size_t length,
                                                             httplib::DataSink& sink) {
            sink.write(body.data() + offset, length / 2);
            if (how == Body::Stalled) Hold(stall, socket);
            return false;
        });
}

int Tampering::BeginHold(const std::string& path) {
    if (isOver_) return 0;
    held_.emplace(++lastHeld_, Held{path});
    return lastHeld_;
}

void Tampering::Hold(int number, int socket, std::optional<double> seconds) {
    std::unique_lock lock(mutex_);
    const auto held = held_.find(number);
    if (held == held_.end()) return;
    held->second.socket = socket;
    if (seconds) {
        poller_.Post([this, number, seconds] {
            clock_.After(*seconds, [this, number] {
                const std::scoped_lock inner(mutex_);
                held_.erase(number);
                released_.notify_all();
            });
        });
    }
    // Nothing wakes this thread when the client gives up.
    while (held_.contains(number) && IsConnected(socket)) {
        released_.wait_for(lock, std::chrono::milliseconds(10));
    }
    held_.erase(number);
}

void Tampering::Release(const std::string& pathPart) {
    const std::scoped_lock lock(mutex_);
    std::erase_if(held_, [&](const auto& one) {
        return one.second.path.find(pathPart) != std::string::npos;
    });
    released_.notify_all();
}

void Tampering::End() {
    {
        const std::scoped_lock lock(mutex_);
        isOver_ = true;
    }
    Release("");
}

std::ptrdiff_t Tampering::HeldCount() const {
    const std::scoped_lock lock(mutex_);
    return std::ranges::count_if(held_,
                                 [](const auto& one) { return IsConnected(one.second.socket); });
}

}  // namespace game::server
