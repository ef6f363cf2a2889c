#pragma once

#include <string>

#include "update/download/TransferStatus.h"

namespace game {

/// The line in the log about a download that has failed.
std::string FailureLine(const std::string& url, TransferStatus status);
/// What the player reads about it. In a release that is only the status's number.
std::string FailureText(const std::string& url, TransferStatus status, FailureCause cause);

}  // namespace game
