#include "localserver/game/Connection.h"

#include <utility>

#include "localserver/wire/Bytes.h"

namespace game::server {

Connection::Connection(Clock& clock, const Troubles& troubles, Poller& poller, int socket,
                       Seal seal, bool cross)
    : isCross(cross),
      clock_(clock),
      troubles_(troubles),
      stream_(poller, socket, troubles.isStalled),
      seal_(std::move(seal)) {}

void Connection::Send(MessageKind kind, std::string payload) {
    // The client makes its key only while it handles the first message. Its own first sealed frame
    // shows that it has one.
    Queue(isSealed_ ? SealedFrame(kind, std::move(payload), seal_) : PlainFrame(kind, payload), 1);
}

void Connection::Queue(std::string bytes, unsigned frames) {
    if (isFinished_) return;
    const double delay = troubles_.delaySeconds;
    // At once is at once on any clock: the client may tell another time before this is flushed.
    outgoing_.push_back({delay > 0 ? clock_.Now() + delay : 0, std::move(bytes), frames});
    if (delay > 0) clock_.After(delay, [] {});  // wakes the server, which then flushes
}

std::optional<Frame> Connection::Receive() {
    const std::size_t before = stream_.received.size();
    std::optional<Frame> frame = TakeFrame(stream_.received, seal_);
    traffic_.received += before - stream_.received.size();
    if (!frame) return frame;
    if (isSealed_ && !frame->isSealed) throw BadBytes("a plain frame follows sealed ones");
    isSealed_ = frame->isSealed;
    return frame;
}

Traffic Connection::TrafficSoFar() const {
    Traffic traffic = traffic_;
    traffic.received += stream_.received.size();
    traffic.isOpen = stream_.IsOpen() && !(isFinished_ && outgoing_.empty());
    return traffic;
}

void Connection::Flush() {
    if (troubles_.isStalled) return;
    std::string bytes;
    while (!outgoing_.empty() && outgoing_.front().due <= clock_.Now()) {
        bytes += outgoing_.front().bytes;
        traffic_.sentFrames += outgoing_.front().frames;
        outgoing_.pop_front();
    }
    const bool isCut = cutAfter_ && bytes.size() >= *cutAfter_;
    if (isCut) bytes.resize(*cutAfter_);
    if (cutAfter_) *cutAfter_ -= bytes.size();
    traffic_.sent += bytes.size();
    const std::size_t piece = troubles_.splitsFrames ? 1 : bytes.size();
    for (std::size_t at = 0; at < bytes.size(); at += piece) {
        stream_.Send(std::string_view(bytes).substr(at, piece));
    }
    if (isCut) stream_.Close();
    if (isFinished_ && outgoing_.empty()) stream_.Finish();
}

}  // namespace game::server
