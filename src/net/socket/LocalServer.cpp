#include "net/socket/LocalServer.h"

#include <fmt/format.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <unistd.h>

#include <array>
#include <chrono>
#include <cstdint>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/base/Time.h"
#include "engine/base/Value.h"
#include "engine/system/WebRequest.h"
#include "net/socket/Connection.h"
#include "net/socket/NetManager.h"

namespace game {

namespace {

struct ControlAddress {
    std::optional<std::uint16_t> port;
    std::string word;  // what the server obeys; empty when it asks for none
};

/// From lines such as "control=127.0.0.1:40123" and "word=5f0a".
ControlAddress ReadControlAddress(const std::string& file) {
    ControlAddress address;
    std::ifstream lines(file);
    for (std::string line; std::getline(lines, line);) {
        if (line.starts_with("word=")) address.word = line.substr(5);
        if (!line.starts_with("control=")) continue;
        const auto port = engine::ParseInt(line.substr(line.rfind(':') + 1));
        if (port) address.port = static_cast<std::uint16_t>(*port);
    }
    if (!address.port) throw std::runtime_error(fmt::format("{} names no local server", file));
    return address;
}

}  // namespace

LocalServer::LocalServer(const std::string& addressFile) {
    const ControlAddress control = ReadControlAddress(addressFile);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    address.sin_port = htons(*control.port);
    socket_ = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    if (connect(socket_, reinterpret_cast<const sockaddr*>(&address), sizeof(address)) != 0) {
        const std::string reason = std::strerror(errno);
        close(socket_);
        throw std::runtime_error("the local server does not answer: " + reason);
    }
    const int on = 1;
    setsockopt(socket_, IPPROTO_TCP, TCP_NODELAY, &on, sizeof(on));
    if (!control.word.empty()) SendLine(control.word);
}

LocalServer::~LocalServer() { close(socket_); }

bool LocalServer::SendLine(std::string_view text) const {
    const std::string line = fmt::format("{}\n", text);
    return send(socket_, line.data(), line.size(), MSG_NOSIGNAL) ==
           static_cast<ssize_t>(line.size());
}

std::string LocalServer::Ask(std::string_view order) {
    bool isUp = SendLine(order);
    std::size_t end = 0;
    while (isUp && (end = received_.find('\n')) == std::string::npos) {
        std::array<char, 4096> bytes;
        const ssize_t count = recv(socket_, bytes.data(), bytes.size(), 0);
        isUp = count > 0;
        if (isUp) received_.append(bytes.data(), static_cast<std::size_t>(count));
    }
    if (!isUp) throw std::runtime_error("the local server is gone");
    std::string answer = received_.substr(0, end);
    received_.erase(0, end + 1);
    return answer;
}

bool LocalServer::Settle() {
    const NetManager* manager = NetManager::Instance();
    Connection* connection = manager != nullptr ? manager->Current() : nullptr;
    if (connection != nullptr && connection->GetState() == Connection::State::Connecting) {
        return false;  // it settles by itself
    }
    const std::int64_t now = engine::Time::Now().time_since_epoch().count();
    std::string time = fmt::format("time {}.{:09}", now / 1'000'000'000, now % 1'000'000'000);
    const bool isUp = connection != nullptr && connection->GetState() != Connection::State::Refused;
    if (isUp) time += fmt::format(" {}:{}", connection->LocalPort(), connection->Sent());

    // What was held back may have left since, or is only now on its way.
    if (time == toldTime_ && !engine::WebRequest::IsUnderWay()) return true;
    toldTime_ = std::move(time);
    const std::string answer = Ask(toldTime_);
    int held = 0;
    unsigned long long sent = 0;
    const int read = std::sscanf(answer.c_str(), "held:%d %*d:%llu", &held, &sent);
    if (read < 1) throw std::runtime_error("the local server does not take the time: " + answer);
    engine::WebRequest::SetHeldBack(held);
    if (isUp && read == 2) connection->Expect(sent, answer.ends_with(":closed"));
    return false;
}

}  // namespace game
