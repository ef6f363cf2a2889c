#pragma once

#include <cstddef>
#include <memory>
#include <span>
#include <vector>

#include "net/messages/MsgPacket.h"

namespace game {

/// Cuts what comes on a connection into frames. Payloads stay masked: a key may only be made while
/// the main thread handles an earlier frame.
class FrameReader {
public:
    /// Where the next bytes go; there is always room.
    std::span<char> Room() { return std::span(buffer_).subspan(held_); }

    /// Takes in so many bytes that were put into the room, and adds each frame that is complete
    /// now. Throws `engine::DataError` at what cannot be a frame; nothing after it can be read.
    void Take(std::size_t count, std::vector<std::shared_ptr<MsgPacket>>& frames);

private:
    std::vector<char> buffer_ = std::vector<char>(MsgDef::MAX);
    std::size_t held_ = 0;
};

}  // namespace game
