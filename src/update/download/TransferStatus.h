#pragma once

#include <cstdint>
#include <string_view>

#include "engine/system/WebRequest.h"

namespace game {

/// How a download ended. Players read the number to the support.
enum class TransferStatus : std::int32_t {
    Success = 0,
    NameResolutionFailure = 1,
    ConnectFailure = 2,
    ReceiveFailure = 3,
    SendFailure = 4,
    PipelineFailure = 5,  // every failure that is not the network's: wrong bytes, a full disk
    RequestCanceled = 6,
    ProtocolError = 7,  // an error status of the server, or a bad address or path
    ConnectionClosed = 8,
    TrustFailure = 9,
    SecureChannelFailure = 10,
    ServerProtocolViolation = 11,
    KeepAliveFailure = 12,
    Pending = 13,
    Timeout = 14,
    ProxyNameResolutionFailure = 15,
    UnknownError = 16,
    MessageLengthLimitExceeded = 17,
    CacheEntryNotFound = 18,
    RequestProhibitedByCachePolicy = 19,
    RequestProhibitedByProxy = 20
};

TransferStatus StatusOf(engine::WebFailure failure);
/// True for failures that say nothing about the file.
bool IsNetworkFailure(TransferStatus status);
std::string_view NameOf(TransferStatus status);

}  // namespace game
