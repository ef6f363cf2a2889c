#include "localserver/game/GameServer.h"

#include <fmt/format.h>

#include <exception>
#include <optional>
#include <utility>

#include "localserver/Report.h"
#include "localserver/wire/Messages.h"

namespace game::server {

namespace {

constexpr std::int32_t kMaskedPayloads = 2;  // the one way to guard frames that clients know

}  // namespace

GameServer::GameServer(Clock& clock, Poller& poller, const Router& router, SessionKeys keys,
                       std::uint32_t checkMask)
    : clock_(clock),
      poller_(poller),
      router_(router),
      keys_(std::move(keys)),
      checkMask_(checkMask),
      home_(poller, [this](int socket) { Accept(socket, false); }),
      cross_(poller, [this](int socket) { Accept(socket, true); }) {}

void GameServer::Accept(int socket, bool isCross) {
    // One key after the other: all get used, and no run differs from another.
    const std::size_t number = keysGiven_++ % keys_.Count() + 1;
    connections_.push_back(std::make_unique<Connection>(
        clock_, troubles, poller_, socket, Seal{keys_.Get(number), checkMask_}, isCross));
    Connection& connection = *connections_.back();
    connection.Send(MsgConfirmEncrypt{kMaskedPayloads, static_cast<std::int32_t>(number)});
    closed_.erase(connection.Port());
}

void GameServer::Advance() {
    clock_.RunDue();
    for (const auto& connection : connections_) Answer(*connection);
    do {
        for (const auto& connection : connections_) connection->Flush();
    } while (DropClosed());  // the others get messages about it
}

void GameServer::Answer(Connection& connection) {
    while (!connection.IsFinished()) {
        try {
            const std::optional<Frame> frame = connection.Receive();
            if (!frame) break;
            router_.Handle(connection, *frame);
        } catch (const BadBytes& error) {
            Report::Fault(fmt::format("connection {}: {}", connection.Port(), error.what()));
            connection.Finish();
        } catch (const std::exception& error) {
            Report::Line(fmt::format("an error of the server's own: {}", error.what()));
        }
    }
    if (connection.IsFinished()) onEnd(connection);
}

bool GameServer::DropClosed() {
    for (const auto& connection : connections_) {
        if (connection->IsOpen()) continue;
        onEnd(*connection);
        closed_[connection->Port()] = connection->TrafficSoFar();
    }
    return std::erase_if(connections_, [](const auto& one) { return !one->IsOpen(); }) > 0;
}

std::optional<Traffic> GameServer::TrafficOf(int port) const {
    for (const auto& connection : connections_) {
        if (connection->Port() == port) return connection->TrafficSoFar();
    }
    const auto found = closed_.find(port);
    return found == closed_.end() ? std::nullopt : std::optional(found->second);
}

}  // namespace game::server
