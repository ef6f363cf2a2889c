#pragma once

#include <string>

#include "update/download/RequestSlot.h"

namespace game {

class CreateWWW : public RequestSlot {
    std::string Address(const DownloadInfo& info) const override;
    void Keep(DownloadInfo& info, const std::string& bytes) override;
    void Report(const Info& info, bool isLoaded) override;
    void LogFailure(const std::string& url, int failures, const std::string& reason) override;
    std::string TimeOutReason() const override;
};

/// Copies files out of the package. Each ends with its path in `EVENT_HOT_FIX_DOWNLOAD_COMP` or,
/// when it was given up, in `EVENT_HOT_FIX_DOWNLOAD_FAIL`.
class WWWManager : public RequestSlots<CreateWWW, WWWManager> {
    friend class Singleton<WWWManager>;
    WWWManager() = default;
};

}  // namespace game
