#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <system_error>

#include "engine/system/Files.h"
#include "engine/system/WebRequest.h"
#include "update/download/TransferStatus.h"

namespace game {

/// Downloads into files, one after the other, without blocking the worker that owns it: a transfer
/// advances only within `Poll`. So once it is cancelled or destroyed, nothing writes to the file.
class WebClientEx {
public:
    /// Milliseconds for the connection and for the longest silence, not for the whole transfer.
    std::int32_t Timeout = 10'000;

    engine::WebCall GetWebRequest(const std::string& address) const;

    /// An answer without a "Content-Length", or one above `mostBytes`, fails before it is written.
    void DownloadFileAsync(const std::string& address, const std::string& file,
                           std::int64_t mostBytes);
    /// Takes in what has arrived, and stops soon after `bytes`.
    void Poll(std::int64_t bytes);
    /// Ends the transfer inside the call, with that status.
    void CancelAsync(TransferStatus status = TransferStatus::RequestCanceled);

    bool IsBusy() const { return status_ == TransferStatus::Pending; }
    std::int64_t BytesReceived() const { return received_; }
    /// 0 until the answer has begun.
    std::int64_t TotalBytesToReceive() const { return total_; }
    /// After a success the whole file is on the disk; after a failure it is deleted.
    TransferStatus Status() const { return status_; }
    const std::string& Error() const { return error_; }
    FailureCause Cause() const { return cause_; }

private:
    bool Receive(std::string_view piece, std::uint64_t total);
    void Complete(const engine::WebAnswer& answer);
    void Fail(TransferStatus status, std::string error);
    void FailToWrite(const std::system_error& error);

    engine::WebStream stream_;
    std::string path_;
    std::optional<engine::OutputFile> file_;
    std::int64_t mostBytes_ = 0;
    std::int64_t received_ = 0;
    std::int64_t total_ = 0;
    TransferStatus status_ = TransferStatus::Success;
    FailureCause cause_ = FailureCause::Transfer;
    std::string error_;
};

}  // namespace game
