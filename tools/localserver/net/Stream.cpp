#include "localserver/net/Stream.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstddef>

namespace game::server {

Stream::Stream(Poller& poller, int socket, const bool& isStalled)
    : poller_(poller), socket_(socket), isStalled_(isStalled) {
    const int on = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
    sockaddr_in address{};
    socklen_t size = sizeof address;
    getpeername(socket, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ntohs(address.sin_port);
    poller_.Add(*this);
}

Stream::~Stream() { Close(); }

void Stream::Send(std::string_view bytes) {
    if (!IsOpen() || isFinishing_) return;
    unsent_ += bytes;
    SendUnsent();
}

void Stream::Finish() {
    isFinishing_ = true;
    SendUnsent();
}

void Stream::Close() {
    if (!IsOpen()) return;
    poller_.Remove(*this);
    close(socket_);
    socket_ = -1;
    unsent_.clear();
}

short Stream::Events() const {
    if (isStalled_) return 0;
    return static_cast<short>(POLLIN | (unsent_.empty() ? 0 : POLLOUT));
}

void Stream::OnReady() {
    if (isStalled_) return Close();  // nothing but the end of the connection wakes a stalled one
    char bytes[65536];
    for (;;) {
        const ssize_t count = recv(socket_, bytes, sizeof bytes, 0);
        if (count > 0) {
            if (!isFinishing_) received.append(bytes, static_cast<std::size_t>(count));
        } else if (count < 0 && (errno == EAGAIN || errno == EINTR)) {
            break;
        } else {
            return Close();
        }
    }
    SendUnsent();
}

void Stream::SendUnsent() {
    while (!isStalled_ && !unsent_.empty()) {
        const ssize_t count = send(socket_, unsent_.data(), unsent_.size(), MSG_NOSIGNAL);
        if (count < 0) {
            if (errno != EAGAIN && errno != EINTR) Close();
            return;
        }
        unsent_.erase(0, static_cast<std::size_t>(count));
    }
    if (isFinishing_ && unsent_.empty()) shutdown(socket_, SHUT_WR);
}

}  // namespace game::server
