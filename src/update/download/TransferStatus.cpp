#include "update/download/TransferStatus.h"

#include <cstddef>
#include <iterator>

namespace game {

TransferStatus StatusOf(engine::WebFailure failure) {
    using engine::WebFailure;
    switch (failure) {
        case WebFailure::None:
            return TransferStatus::Success;
        case WebFailure::Name:
            return TransferStatus::NameResolutionFailure;
        case WebFailure::Connect:
            return TransferStatus::ConnectFailure;
        case WebFailure::Receive:
            return TransferStatus::ReceiveFailure;
        case WebFailure::Send:
            return TransferStatus::SendFailure;
        case WebFailure::Cancelled:
            return TransferStatus::RequestCanceled;
        case WebFailure::Address:
        case WebFailure::Status:
            return TransferStatus::ProtocolError;
        case WebFailure::Closed:
            return TransferStatus::ConnectionClosed;
        case WebFailure::Secure:
            return TransferStatus::SecureChannelFailure;
        case WebFailure::Timeout:
            return TransferStatus::Timeout;
    }
    return TransferStatus::PipelineFailure;
}

bool IsNetworkFailure(TransferStatus status) {
    return status == TransferStatus::ConnectFailure || status == TransferStatus::ReceiveFailure ||
           status == TransferStatus::SendFailure;
}

bool IsUnreached(TransferStatus status) {
    return status == TransferStatus::NameResolutionFailure ||
           status == TransferStatus::ConnectFailure ||
           status == TransferStatus::SecureChannelFailure;
}

bool IsAnswered(TransferStatus status, FailureCause cause) {
    return status == TransferStatus::ProtocolError || cause == FailureCause::OtherFile;
}

std::string_view NameOf(TransferStatus status) {
    static constexpr std::string_view kNames[] = {"Success",
                                                  "NameResolutionFailure",
                                                  "ConnectFailure",
                                                  "ReceiveFailure",
                                                  "SendFailure",
                                                  "PipelineFailure",
                                                  "RequestCanceled",
                                                  "ProtocolError",
                                                  "ConnectionClosed",
                                                  "TrustFailure",
                                                  "SecureChannelFailure",
                                                  "ServerProtocolViolation",
                                                  "KeepAliveFailure",
                                                  "Pending",
                                                  "Timeout",
                                                  "ProxyNameResolutionFailure",
                                                  "UnknownError",
                                                  "MessageLengthLimitExceeded",
                                                  "CacheEntryNotFound",
                                                  "RequestProhibitedByCachePolicy",
                                                  "RequestProhibitedByProxy"};
    const auto index = static_cast<std::size_t>(status);
    return index < std::size(kNames) ? kNames[index] : "UnknownError";
}

}  // namespace game
