#pragma once

#include <cstddef>
#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <vector>

#include "localserver/Clock.h"
#include "localserver/game/Connection.h"
#include "localserver/game/Router.h"
#include "localserver/net/Listener.h"
#include "localserver/wire/SessionKeys.h"

namespace game::server {

/// The game's connections, at two ports: the home server's and, for visits, the cross server's.
class GameServer {
public:
    GameServer(Clock& clock, Poller& poller, const Router& router, SessionKeys keys,
               std::uint32_t checkMask);

    /// Answers all that has come and sends all that is due.
    void Advance();

    /// What went over the connection from that port, also when it is closed by now. Nothing when
    /// there was none.
    std::optional<Traffic> TrafficOf(int port) const;

    Listener& Home() { return home_; }
    Listener& Cross() { return cross_; }
    const std::vector<std::unique_ptr<Connection>>& Connections() const { return connections_; }

    Troubles troubles;
    /// A connection ends; nothing comes from it any more. May be called twice.
    std::function<void(Connection&)> onEnd;

private:
    void Accept(int socket, bool isCross);
    void Answer(Connection& connection);
    /// True when there were some.
    bool DropClosed();

    Clock& clock_;
    Poller& poller_;
    const Router& router_;
    const SessionKeys keys_;
    const std::uint32_t checkMask_;
    std::size_t keysGiven_ = 0;
    std::vector<std::unique_ptr<Connection>> connections_;
    std::map<int, Traffic> closed_;  // by the client's port
    Listener home_;
    Listener cross_;
};

}  // namespace game::server
