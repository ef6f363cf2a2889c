#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "localserver/wire/MessageTable.h"

namespace game::server {

/// What guards the frames of a connection once the keys are exchanged.
struct Seal {
    std::string key;  // masks each payload from its first byte on
    std::uint32_t checkMask = 0;
};

struct Frame {
    MessageKind kind;
    bool isSealed = false;
    std::string payload;  // unmasked
};

void MaskPayload(std::string& payload, std::string_view key);

/// A frame with the short header of a connection that has just opened.
std::string PlainFrame(MessageKind kind, std::string_view payload);
/// A frame with masked payload and a check value over all of it.
std::string SealedFrame(MessageKind kind, std::string payload, const Seal& seal);

/// Takes the first frame off the front; nothing while its end is missing. Throws BadBytes when this
/// is no frame or when its check value is wrong.
std::optional<Frame> TakeFrame(std::string& received, const Seal& seal);

}  // namespace game::server
