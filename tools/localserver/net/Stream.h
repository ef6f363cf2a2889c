#pragma once

#include <string>
#include <string_view>

#include "localserver/net/Poller.h"

namespace game::server {

/// One TCP connection that never blocks.
class Stream : public Watched {
public:
    /// While `isStalled` it neither reads nor writes.
    Stream(Poller& poller, int socket, const bool& isStalled = kNever);
    ~Stream() override;
    Stream(const Stream&) = delete;
    Stream& operator=(const Stream&) = delete;

    /// The port of the other side; it tells the connections of this machine apart.
    int Port() const { return port_; }
    /// False as soon as either side has closed it. What came before stays in `received`.
    bool IsOpen() const { return socket_ >= 0; }

    void Send(std::string_view bytes);
    /// Ends the connection after what was sent; it stays open until the other side has closed too.
    void Finish();
    /// At once; what has not left by now is lost.
    void Close();

    std::string received;

    int Socket() const override { return socket_; }
    short Events() const override;
    void OnReady() override;

private:
    static constexpr bool kNever = false;

    void SendUnsent();

    Poller& poller_;
    int socket_;
    const bool& isStalled_;
    int port_ = 0;
    std::string unsent_;
    bool isFinishing_ = false;
};

}  // namespace game::server
