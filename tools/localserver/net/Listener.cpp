#include "localserver/net/Listener.h"

#include <arpa/inet.h>
#include <fmt/format.h>
#include <netinet/in.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstdint>
#include <system_error>
#include <utility>

namespace game::server {

Listener::Listener(Poller& poller, std::function<void(int)> onConnection)
    : poller_(poller), onConnection_(std::move(onConnection)) {
    Open();
}

Listener::~Listener() { Close(); }

std::string Listener::Address() const { return fmt::format("{}:{}", kLoopback, port_); }

void Listener::Open() {
    if (socket_ >= 0) return;
    socket_ = ::socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int on = 1;
    setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &on, sizeof on);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(static_cast<std::uint16_t>(port_));
    socklen_t size = sizeof address;
    auto* const generic = reinterpret_cast<sockaddr*>(&address);
    if (bind(socket_, generic, size) != 0 || listen(socket_, SOMAXCONN) != 0 ||
        getsockname(socket_, generic, &size) != 0) {
        throw std::system_error(errno, std::generic_category(), "cannot listen");
    }
    port_ = ntohs(address.sin_port);
    poller_.Add(*this);
}

void Listener::Close() {
    if (socket_ < 0) return;
    poller_.Remove(*this);
    close(socket_);
    socket_ = -1;
}

short Listener::Events() const { return POLLIN; }

void Listener::OnReady() {
    for (;;) {
        const int socket = accept4(socket_, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
        if (socket < 0) return;
        onConnection_(socket);
    }
}

}  // namespace game::server
