#pragma once

#include <cstdint>
#include <string_view>

#include "engine/system/WebRequest.h"

namespace game {

/// How a download ended, by the numbers that players read to the support.
enum class TransferStatus : std::int32_t {
    Success = 0,
    NameResolutionFailure = 1,
    ConnectFailure = 2,
    ReceiveFailure = 3,
    SendFailure = 4,
    PipelineFailure = 5,  // what came is not what it should be
    RequestCanceled = 6,
    ProtocolError = 7,
    ConnectionClosed = 8,
    SecureChannelFailure = 10,
    Timeout = 14
};

TransferStatus StatusOf(engine::WebFailure failure);
std::string_view NameOf(TransferStatus status);

}  // namespace game
