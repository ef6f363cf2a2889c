#pragma once

#include <string>

#include "update/download/RequestSlot.h"

namespace game {

class UnzipWWW : public RequestSlot {
    std::string Address(const DownloadInfo& info) const override;
    void Keep(DownloadInfo& info, const std::string& bytes) override;
    void Report(const Info& info, bool isLoaded) override;
    void LogFailure(const std::string& url, int failures, const std::string& reason) override;
    std::string TimeOutReason() const override;
};

/// Reads files of the package into memory, for `UnzipManager`.
class UnzipWWWManager : public RequestSlots<UnzipWWW, UnzipWWWManager> {
public:
    bool CompLoad() const { return !IsOpen(); }

private:
    friend class Singleton<UnzipWWWManager>;
    UnzipWWWManager() = default;
};

}  // namespace game
