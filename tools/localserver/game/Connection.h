#pragma once

#include <cstddef>
#include <cstdint>
#include <deque>
#include <optional>
#include <string>
#include <string_view>

#include "localserver/Clock.h"
#include "localserver/net/Stream.h"
#include "localserver/wire/Frame.h"
#include "localserver/wire/Payload.h"

namespace game::server {

/// What the server was told to do wrong, on every connection.
struct Troubles {
    double delaySeconds = 0;
    bool isStalled = false;
    bool splitsFrames = false;  // sends each byte by itself
};

struct Traffic {
    std::uint64_t received = 0;
    std::uint64_t sent = 0;
    std::uint64_t sentFrames = 0;
    bool isOpen = false;
};

/// How far a client has come; later stages allow what the earlier ones do.
enum class Stage { Connected, Listed, Playing };

/// A game client's connection, in frames.
class Connection {
public:
    Connection(Clock& clock, const Troubles& troubles, Poller& poller, int socket, Seal seal,
               bool isCross);

    template <class Message>
    void Send(const Message& message) {
        Send(Message::kKind, PayloadOf(message));
    }
    void Send(MessageKind kind, std::string payload);
    /// Bytes that need not be a frame.
    void SendRaw(std::string bytes) { Queue(std::move(bytes), 0); }

    /// Throws BadBytes.
    std::optional<Frame> Receive();

    /// Ends the connection after what is on its way.
    void Finish() { isFinished_ = true; }
    /// Breaks it off as soon as so many more bytes have left.
    void CutAfter(std::size_t bytes) { cutAfter_ = bytes; }

    /// Hands over what is due.
    void Flush();

    int Port() const { return stream_.Port(); }
    bool IsOpen() const { return stream_.IsOpen(); }
    bool IsFinished() const { return isFinished_; }
    Traffic TrafficSoFar() const;
    const Seal& SealOf() const { return seal_; }

    const bool isCross;  // came to the port of the cross server
    Stage stage = Stage::Connected;
    std::int32_t accountId = 0;
    std::int64_t characterId = 0;  // once it plays

private:
    struct Outgoing {
        double due;
        std::string bytes;
        unsigned frames;
    };

    void Queue(std::string bytes, unsigned frames);

    Clock& clock_;
    const Troubles& troubles_;
    Stream stream_;
    Seal seal_;
    bool isSealed_ = false;  // since the client's first sealed frame
    bool isFinished_ = false;
    std::deque<Outgoing> outgoing_;
    std::optional<std::size_t> cutAfter_;
    Traffic traffic_;  // `received` without what still waits in the stream
};

}  // namespace game::server
