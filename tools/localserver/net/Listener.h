#pragma once

#include <functional>
#include <string>

#include "localserver/net/Poller.h"

namespace game::server {

/// No other machine reaches what listens here.
inline constexpr char kLoopback[] = "127.0.0.1";

/// Takes connections at a free port.
class Listener : public Watched {
public:
    Listener(Poller& poller, std::function<void(int socket)> onConnection);
    ~Listener() override;
    Listener(const Listener&) = delete;
    Listener& operator=(const Listener&) = delete;

    std::string Address() const;
    int Port() const { return port_; }

    /// Closed, it refuses; opened again, it has the same port as before.
    void Open();
    void Close();

    int Socket() const override { return socket_; }
    short Events() const override;
    void OnReady() override;

private:
    Poller& poller_;
    std::function<void(int)> onConnection_;
    int socket_ = -1;
    int port_ = 0;
};

}  // namespace game::server
