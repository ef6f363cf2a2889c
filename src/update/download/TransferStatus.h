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
    PipelineFailure = 5,  // every failure that is not the network's; see `FailureCause`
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

/// What lies behind a status, since several causes share one.
enum class FailureCause {
    Transfer,   // the connection, or the server
    OtherFile,  // the server has another file than the one that is wanted
    NoFile,     // the server has none
    Storage,    // the file cannot be written on this device
};

struct TransferResult {
    TransferStatus status = TransferStatus::Success;
    FailureCause cause = FailureCause::Transfer;
    std::int64_t bytes = 0;      // that this attempt has fetched
    std::int64_t announced = 0;  // the file's size, if the server has told it
};

TransferStatus StatusOf(engine::WebFailure failure);
/// True for failures that say nothing about the file.
bool IsNetworkFailure(TransferStatus status);
/// Whether no connection has come about: the server may have another address by now.
bool IsUnreached(TransferStatus status);
/// Whether somebody has answered, though not with the file: its server, or a network that wants a
/// login first.
bool IsAnswered(TransferStatus status, FailureCause cause);
std::string_view NameOf(TransferStatus status);

}  // namespace game
