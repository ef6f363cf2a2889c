#include "net/socket/FrameReader.h"

#include <algorithm>
#include <cstdint>
#include <cstring>
#include <optional>
#include <string_view>

#include "engine/base/ByteReader.h"
#include "net/messages/MsgPacketMgr.h"

namespace game {

namespace {

/// Returns the length of the first frame, or nothing until its header has arrived.
std::optional<std::size_t> FrameLength(std::string_view bytes) {
    if (bytes.size() < MsgDef::s_msg_head_len) return std::nullopt;
    const bool isSealed =
        bytes[0] == MsgDef::c_msg_new_header_flag1 && bytes[1] == MsgDef::c_msg_new_header_flag2;
    if (!isSealed && bytes[0] != MsgDef::c_msg_header_flag) {
        throw engine::DataError("invalid frame header");
    }
    const std::size_t at = isSealed ? 6 : 4;
    std::int16_t length = 0;
    if (bytes.size() < at + sizeof(length)) return std::nullopt;
    std::memcpy(&length, bytes.data() + at, sizeof(length));
    if (length < (isSealed ? MsgDef::s_new_msg_head_len : MsgDef::s_msg_head_len)) {
        throw engine::DataError("a frame is shorter than its header");
    }
    return static_cast<std::size_t>(length);
}

}  // namespace

void FrameReader::Take(std::size_t count, std::vector<std::shared_ptr<MsgPacket>>& frames) {
    held_ += count;
    std::string_view left(buffer_.data(), held_);
    while (const std::optional<std::size_t> length = FrameLength(left)) {
        if (left.size() < *length) break;
        frames.push_back(MsgPacketMgr::Instance().GetMsgPacket(static_cast<int>(*length)));
        frames.back()->CopyData(left.substr(0, *length), left[0] == MsgDef::c_msg_new_header_flag1);
        left.remove_prefix(*length);
    }
    if (left.size() < held_) std::ranges::copy(left, buffer_.begin());
    held_ = left.size();
}

}  // namespace game
