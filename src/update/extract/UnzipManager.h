#pragma once

#include <memory>
#include <string>

#include "core/frame/Singleton.h"
#include "update/download/DownloadData.h"

namespace game {

/// Reads the numbered archives of a folder in the package and hands them to the workers, never more
/// than one ahead of them. "config.txt" in the folder gives the numbers of archives and files,
/// which are sent as `EVENT_HOT_FIX_GET_CONFIG_INFO`. What cannot be read is sent as
/// `EVENT_HOT_FIX_DOWNLOAD_FAIL`.
class UnzipManager : public Singleton<UnzipManager> {
public:
    void Unzip(const std::string& zipdir, int threadNum);
    /// Reads the next archive, if there is one.
    void BeginDownloadZip();
    /// A read has ended.
    void CompWWWLoad(const std::shared_ptr<DownloadInfo>& info, bool isLoaded);
    void Close();

private:
    friend class Singleton<UnzipManager>;
    UnzipManager() = default;

    bool ReadConfig(const DownloadInfo& info);

    std::string folder_;
    int threads_ = 1;
    int archives_ = 0;
    int nextArchive_ = 0;
};

}  // namespace game
