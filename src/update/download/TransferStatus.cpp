#include "update/download/TransferStatus.h"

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

std::string_view NameOf(TransferStatus status) {
    switch (status) {
        case TransferStatus::Success:
            return "Success";
        case TransferStatus::NameResolutionFailure:
            return "NameResolutionFailure";
        case TransferStatus::ConnectFailure:
            return "ConnectFailure";
        case TransferStatus::ReceiveFailure:
            return "ReceiveFailure";
        case TransferStatus::SendFailure:
            return "SendFailure";
        case TransferStatus::PipelineFailure:
            return "PipelineFailure";
        case TransferStatus::RequestCanceled:
            return "RequestCanceled";
        case TransferStatus::ProtocolError:
            return "ProtocolError";
        case TransferStatus::ConnectionClosed:
            return "ConnectionClosed";
        case TransferStatus::SecureChannelFailure:
            return "SecureChannelFailure";
        case TransferStatus::Timeout:
            return "Timeout";
    }
    return "UnknownError";
}

}  // namespace game
