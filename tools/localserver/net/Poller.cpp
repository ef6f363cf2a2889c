#include "localserver/net/Poller.h"

#include <fcntl.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <system_error>
#include <utility>

namespace game::server {

Poller::Poller() {
    if (socketpair(AF_UNIX, SOCK_STREAM | SOCK_NONBLOCK, 0, wakeSockets_) != 0) {
        throw std::system_error(errno, std::generic_category(), "socketpair");
    }
}

Poller::~Poller() {
    for (const int socket : wakeSockets_) close(socket);
}

void Poller::Wait(std::optional<double> seconds) {
    const std::vector<Watched*> watched = watched_;
    std::vector<pollfd> sockets{{wakeSockets_[0], POLLIN, 0}};
    for (const Watched* one : watched) sockets.push_back({one->Socket(), one->Events(), 0});
    const int milliseconds =
        seconds ? static_cast<int>(std::ceil(std::min(*seconds, 60.0) * 1000)) : -1;
    if (poll(sockets.data(), sockets.size(), milliseconds) <= 0) return;

    if (sockets[0].revents != 0) {
        char bytes[64];
        while (read(wakeSockets_[0], bytes, sizeof bytes) > 0) {
        }
    }
    for (std::size_t i = 0; i < watched.size(); ++i) {
        const bool isStillThere = std::ranges::count(watched_, watched[i]) > 0;
        if (sockets[i + 1].revents != 0 && isStillThere) watched[i]->OnReady();
    }
    std::vector<std::function<void()>> posted;
    {
        const std::scoped_lock lock(mutex_);
        posted.swap(posted_);
    }
    for (const auto& call : posted) call();
}

void Poller::Post(std::function<void()> call) {
    {
        const std::scoped_lock lock(mutex_);
        posted_.push_back(std::move(call));
    }
    Wake();
}

void Poller::Wake() {
    // A full pair is awake already.
    [[maybe_unused]] const auto written = write(wakeSockets_[1], "", 1);
}

}  // namespace game::server
