#include "update/download/WebClientEx.h"

#include <fmt/format.h>

#include <filesystem>
#include <system_error>
#include <utility>

#include "engine/base/Value.h"

namespace game {

engine::WebCall WebClientEx::GetWebRequest(const std::string& address) const {
    engine::WebCall call = engine::WebCall::Get(address);
    call.connectSeconds = call.silenceSeconds = static_cast<float>(Timeout) / 1000;
    return call;
}

void WebClientEx::DownloadFileAsync(const std::string& address, const std::string& file,
                                    std::int64_t mostBytes) {
    CancelAsync();
    path_ = file;
    mostBytes_ = mostBytes;
    received_ = total_ = 0;
    error_.clear();
    cause_ = FailureCause::Transfer;
    try {
        file_.emplace(path_);
    } catch (const std::system_error& e) {
        return FailToWrite(e);
    }
    status_ = TransferStatus::Pending;
    stream_.Start(GetWebRequest(address), [this](std::string_view piece, std::uint64_t total) {
        return Receive(piece, total);
    });
}

bool WebClientEx::Receive(std::string_view piece, std::uint64_t total) {
    const auto most = static_cast<std::uint64_t>(mostBytes_);
    // Our server always tells the length.
    if (total == 0 || total > most) cause_ = FailureCause::OtherFile;
    if (total > most || static_cast<std::uint64_t>(received_) + piece.size() > total) {
        error_ = fmt::format("the answer announces {} bytes, expected are 1 to {}", total, most);
        return false;
    }
    try {
        file_->Write(piece);
    } catch (const std::system_error& e) {
        cause_ = FailureCause::Storage;
        error_ = e.what();
        return false;
    }
    total_ = static_cast<std::int64_t>(total);
    received_ += static_cast<std::int64_t>(piece.size());
    return true;
}

void WebClientEx::Poll(std::int64_t bytes) {
    if (!IsBusy()) return;
    if (const auto answer = stream_.Poll(static_cast<std::uint64_t>(bytes))) Complete(*answer);
}

void WebClientEx::Complete(const engine::WebAnswer& answer) {
    if (answer.status >= 300) {
        // Whatever became of the error's page.
        const bool isMissing = answer.status == 404 || answer.status == 410;
        cause_ = isMissing ? FailureCause::NoFile : FailureCause::Transfer;
        return Fail(TransferStatus::ProtocolError,
                    fmt::format("the server answers {}", answer.status));
    }
    if (!error_.empty()) return Fail(TransferStatus::PipelineFailure, error_);
    if (!answer.error.empty()) return Fail(StatusOf(answer.failure), answer.error);
    if (engine::ParseLong(answer.Header("Content-Length").value_or("")) != received_) {
        return Fail(TransferStatus::PipelineFailure, "the length is not the announced one");
    }
    try {
        file_->Close();
    } catch (const std::system_error& e) {
        return FailToWrite(e);
    }
    status_ = TransferStatus::Success;
}

void WebClientEx::CancelAsync(TransferStatus status) {
    if (!IsBusy()) return;
    stream_.Cancel();
    Fail(status, "cancelled");
}

void WebClientEx::FailToWrite(const std::system_error& error) {
    cause_ = FailureCause::Storage;
    Fail(TransferStatus::PipelineFailure, error.what());
}

void WebClientEx::Fail(TransferStatus status, std::string error) {
    status_ = status;
    error_ = std::move(error);
    file_.reset();
    std::error_code ignored;
    std::filesystem::remove(path_, ignored);
}

}  // namespace game
