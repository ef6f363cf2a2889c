#pragma once

#include <string>

#include "update/download/RequestSlot.h"

namespace game {

class DownFileWWW : public RequestSlot {
    std::string Address(const DownloadInfo& info) const override;
    void Keep(DownloadInfo& info, const std::string& bytes) override;
    void Report(const Info& info, bool isLoaded) override;
    void LogFailure(const std::string& url, int failures, const std::string& reason) override;
    std::string TimeOutReason() const override;
};

/// Downloads single files for scripts. Each ends with `EVENT_DOWNLOAD_ONE_COMP`: 0 or, when it was
/// given up, 1, and the path.
class WWWDownFile : public RequestSlots<DownFileWWW, WWWDownFile> {
    friend class Singleton<WWWDownFile>;
    WWWDownFile() = default;
};

}  // namespace game
