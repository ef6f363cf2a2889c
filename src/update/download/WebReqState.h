#pragma once

#include <cstdint>
#include <string>
#include <utility>

#include "update/download/TransferStatus.h"

namespace game {

/// The state of one download that can be resumed.
struct WebReqState {
    /// `timeoutSeconds` below 0 means no time-out.
    WebReqState(std::string address, std::string file, std::int64_t bytes,
                std::int32_t timeoutSeconds)
        : url(std::move(address)),
          localfile(std::move(file)),
          timeout(timeoutSeconds < 0 ? -1 : timeoutSeconds * 1000),
          totalbytes(bytes) {}

    std::string url;
    std::string localfile;
    std::int32_t timeout;  // milliseconds; -1 for none
    std::int64_t totalbytes;
    std::string sha256;       // what the file must have, in lower-case letters; empty for any
    bool onlySecure = false;  // see `engine::WebCall`
    std::int64_t downBytes = 0;
    // Of the last attempt.
    TransferStatus errorCode = TransferStatus::Success;
    FailureCause cause = FailureCause::Transfer;
    std::int32_t failNum = 0;
};

}  // namespace game
