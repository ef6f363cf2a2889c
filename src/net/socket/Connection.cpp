#include "net/socket/Connection.h"

#include <fmt/format.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <cerrno>
#include <chrono>
#include <cstring>
#include <exception>
#include <span>
#include <system_error>
#include <vector>

#include "core/util/Debuger.h"
#include "engine/base/Log.h"
#include "net/socket/FrameReader.h"

namespace game {

namespace {

using Clock = std::chrono::steady_clock;
using std::chrono::milliseconds;

constexpr milliseconds kLongestSend(1000);
constexpr std::size_t kMaxQueuedBytes = 4 << 20;

/// The object counts too: it is many times the size of the smallest frames.
std::size_t MemoryOf(const MsgPacket& frame) {
    return sizeof(frame) + static_cast<std::size_t>(frame.Length());
}

}  // namespace

/// What the name servers say.
struct Connection::Lookup {
    std::unique_ptr<addrinfo, decltype(&freeaddrinfo)> addresses{nullptr, &freeaddrinfo};
    std::string error;
};

Connection::Connection(const std::string& host, std::uint16_t port)
    : wake_(eventfd(0, EFD_CLOEXEC)) {
    try {
        thread_.emplace([host, port] { return Resolve(host, port); },
                        [this](const Lookup& server) { Run(server); });
    } catch (const std::system_error& e) {
        Debuger::LogErrorFormat("no connection to {0}: {1}", host, e.what());
        state_ = State::Refused;
    }
}

Connection::~Connection() {
    {
        const std::lock_guard lock(lock_);
        isClosing_ = true;
    }
    changed_.notify_all();
    eventfd_write(wake_, 1);
    thread_.reset();
    close(socket_);
    close(wake_);
}

std::shared_ptr<MsgPacket> Connection::Next() {
    const std::lock_guard lock(lock_);
    if (frames_.empty()) return nullptr;
    std::shared_ptr<MsgPacket> frame = std::move(frames_.front());
    frames_.pop_front();
    const bool wasFull = IsQueueFull();
    queuedBytes_ -= MemoryOf(*frame);
    if (wasFull && !IsQueueFull()) changed_.notify_all();
    return frame;
}

void Connection::Send(std::string_view bytes) {
    if (state_ != State::Open || isGivenUp_) return;
    const Clock::time_point limit = Clock::now() + kLongestSend;
    while (!bytes.empty()) {
        const ssize_t count = send(socket_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
        if (count >= 0) {
            sent_ += static_cast<std::uint64_t>(count);
            bytes.remove_prefix(static_cast<std::size_t>(count));
            continue;
        }
        const auto left = std::chrono::duration_cast<milliseconds>(limit - Clock::now()).count();
        if ((errno != EAGAIN && errno != EINTR) || left <= 0) {
            // The own thread still reads what has come, and then finds the end.
            shutdown(socket_, SHUT_RDWR);
            isGivenUp_ = true;
            return;
        }
        pollfd ready{socket_, POLLOUT, 0};
        poll(&ready, 1, static_cast<int>(left));
    }
}

// ---- the own thread ----

Connection::Lookup Connection::Resolve(const std::string& host, std::uint16_t port) {
    addrinfo hints{};
    hints.ai_socktype = SOCK_STREAM;
    hints.ai_flags = AI_NUMERICSERV;
    addrinfo* found = nullptr;
    const int error = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &found);
    Lookup lookup;
    lookup.addresses.reset(error == 0 ? found : nullptr);
    if (error != 0) lookup.error = fmt::format("no address for {}: {}", host, gai_strerror(error));
    return lookup;
}

void Connection::Run(const Lookup& server) {
    const State state = Connect(server);
    SetState(state);
    if (state != State::Open) return;
    try {
        Receive();
    } catch (const std::exception& e) {
        engine::Log::Info(fmt::format("the game server's connection is lost: {}", e.what()));
    }
    SetState(State::Lost);
}

Connection::State Connection::Connect(const Lookup& server) {
    const addrinfo* address = server.addresses.get();
    if (address == nullptr) {
        Debuger::LogError(server.error);
        return State::Refused;
    }
    std::array<char, NI_MAXHOST> text{};
    getnameinfo(address->ai_addr, address->ai_addrlen, text.data(), text.size(), nullptr, 0,
                NI_NUMERICHOST);
    engine::Log::Info(fmt::format("_IPAddress==>{}", text.data()));

    socket_ = socket(address->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
    const int on = 1;
    setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof(on));
    const int started = connect(socket_, address->ai_addr, address->ai_addrlen);
    if ((started != 0 && errno != EINPROGRESS) || wake_ < 0) return State::Refused;
    if (!WaitFor(POLLOUT)) return State::Refused;
    int error = 0;
    socklen_t size = sizeof(error);
    getsockopt(socket_, SOL_SOCKET, SO_ERROR, &error, &size);
    return error == 0 ? State::Open : State::Refused;
}

bool Connection::WaitFor(short events) const {
    std::array<pollfd, 2> ready{{{socket_, events, 0}, {wake_, POLLIN, 0}}};
    while (poll(ready.data(), ready.size(), -1) < 0 && errno == EINTR) {
    }
    return ready[1].revents == 0;
}

void Connection::Receive() {
    FrameReader reader;
    std::vector<std::shared_ptr<MsgPacket>> frames;
    while (WaitForRoom() && WaitFor(POLLIN)) {
        const std::span<char> room = reader.Room();
        const ssize_t count = recv(socket_, room.data(), room.size(), 0);
        if (count < 0 && (errno == EAGAIN || errno == EINTR)) continue;
        if (count <= 0) return;
        const auto bytesRead = static_cast<std::size_t>(count);
        try {
            reader.Take(bytesRead, frames);
        } catch (const std::exception&) {
            // The frames before the garbage are good. The bytes stay uncounted, or the fixed
            // clock would advance before the loss is detected.
            Enqueue(frames, 0);
            throw;
        }
        Enqueue(frames, bytesRead);
    }
}

bool Connection::IsQueueFull() const { return queuedBytes_ >= kMaxQueuedBytes; }

bool Connection::WaitForRoom() {
    std::unique_lock lock(lock_);
    changed_.wait(lock, [this] { return isClosing_ || !IsQueueFull(); });
    return !isClosing_;
}

void Connection::Enqueue(std::vector<std::shared_ptr<MsgPacket>>& frames, std::size_t bytesRead) {
    {
        const std::lock_guard lock(lock_);
        for (auto& frame : frames) {
            queuedBytes_ += MemoryOf(*frame);
            frames_.push_back(std::move(frame));
        }
        received_ += bytesRead;
    }
    frames.clear();
    changed_.notify_all();
}

void Connection::SetState(State state) {
    {
        const std::lock_guard lock(lock_);
        state_ = state;
    }
    changed_.notify_all();
}

// ---- the fixed clock ----

std::uint16_t Connection::LocalPort() const {
    sockaddr_storage address{};
    socklen_t size = sizeof(address);
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    // Both families have the port at the same place.
    return ntohs(reinterpret_cast<const sockaddr_in&>(address).sin_port);
}

void Connection::Expect(std::uint64_t received, bool isClosed) {
    expected_ = received;
    isCloseExpected_ = isClosed;
}

bool Connection::Settle() {
    const auto isQuiet = [this] {
        if (state_ == State::Connecting) return false;
        if (state_ != State::Open || IsQueueFull()) return true;
        return received_ >= expected_ && !isCloseExpected_;
    };
    std::unique_lock lock(lock_);
    if (isQuiet()) return true;
    changed_.wait_for(lock, milliseconds(100), isQuiet);
    return false;
}

}  // namespace game
