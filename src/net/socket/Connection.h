#pragma once

#include <atomic>
#include <condition_variable>
#include <cstddef>
#include <cstdint>
#include <deque>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Lockstep.h"
#include "engine/base/SlowCall.h"
#include "net/messages/MsgPacket.h"

namespace game {

/// One TCP connection to a game server, from the connect to the close. A thread of its own looks up
/// the server's name, waits for it and reads; everything else is the main thread's. What arrives
/// late belongs to this object alone and ends with it.
class Connection final : public engine::Lockstep {
public:
    enum class State {
        Connecting,
        Refused,  // it never came about, perhaps since the name leads nowhere
        Open,
        Lost  // ended by the server, an error, or garbage
    };

    /// Starts to connect. `host` is a name or an IPv4 or IPv6 address.
    Connection(const std::string& host, std::uint16_t port);
    /// Closes without blocking: the thread ends at once, or is detached during a name lookup.
    ~Connection() override;

    State GetState() const { return state_; }

    /// The oldest received frame, or null. While 4 MB of frames wait, the socket
    /// is not read, which slows the server down.
    std::shared_ptr<MsgPacket> Next();

    /// Sends within a second. Else the connection is lost, but what has come can still be taken.
    void Send(std::string_view bytes);

    /// Bytes so far.
    std::uint64_t Sent() const { return sent_; }
    std::uint64_t Received() const { return received_; }

    // With the fixed clock a local server reports how much it has sent; the next frame waits until
    // that is here. It knows the connection by this side's port.
    std::uint16_t LocalPort() const;
    void Expect(std::uint64_t received, bool isClosed);
    bool Settle() override;

private:
    struct Lookup;
    static Lookup Resolve(const std::string& host, std::uint16_t port);
    void Run(const Lookup& server);
    /// Changes the state to `Open` or `Refused`.
    State Connect(const Lookup& server);
    /// Waits until the socket is ready for `events`; false when this side closes.
    bool WaitFor(short events) const;
    void Receive();
    /// Waits until the queue has room; false when this side closes.
    bool WaitForRoom();
    void Enqueue(std::vector<std::shared_ptr<MsgPacket>>& frames, std::size_t bytesRead);
    bool IsQueueFull() const;  // under the lock
    void SetState(State state);

    int socket_ = -1;  // the own thread's until the state is `Open`
    int wake_ = -1;    // readable as soon as this side closes
    std::uint64_t sent_ = 0;
    bool isGivenUp_ = false;  // nothing can be sent any more
    std::uint64_t expected_ = 0;
    bool isCloseExpected_ = false;

    std::atomic<State> state_ = State::Connecting;
    std::atomic<std::uint64_t> received_ = 0;
    std::mutex lock_;
    std::condition_variable changed_;
    std::deque<std::shared_ptr<MsgPacket>> frames_;  // guarded by the lock
    std::size_t queuedBytes_ = 0;  // the memory that they take; guarded by the lock
    bool isClosing_ = false;       // guarded by the lock
    std::optional<engine::SlowCall> thread_;
};

}  // namespace game
