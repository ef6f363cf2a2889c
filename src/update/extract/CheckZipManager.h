#pragma once

#include <cstdint>
#include <string>

#include "core/frame/Singleton.h"

namespace game {

/// First-run extraction, for packages whose bundles cannot be read where they lie: copies or
/// unpacks those of pack 0 into the data folder, then the resource table, and notes the package's
/// version. Each way ends with `EVENT_ZIP_COMP`. After a failure no version is noted, so the next
/// start tries again.
///
/// Our packages are read in place, so the start does not run it.
class CheckZipManager : public Singleton<CheckZipManager> {
public:
    /// Copies file by file, when the package is newer than the data folder.
    void Check();
    /// Unpacks the archives in the package's folder "0".
    void ExecuteZipBy7lzip();

private:
    friend class Singleton<CheckZipManager>;
    CheckZipManager() = default;

    enum class eZipType { None, AllFile, VerFile };

    void BeginCheck();
    void ExecuteZipByWWW();
    void DownLoading(const std::string& file);
    void GetZipConfigHandle(std::int64_t zipNum, std::int64_t fileNum);
    void WriteFileNotifyHandle(std::int64_t num);
    void CompOneExtractHandle(std::int64_t num);
    void CopyTable();
    void Fail(const std::string& file);
    void Listen(bool isOn);
    void End();

    eZipType type_ = eZipType::None;
    bool isFromArchives_ = false;
    std::int64_t totalFiles_ = 0;
    std::int64_t doneFiles_ = 0;
    std::int64_t archivesLeft_ = 0;
};

}  // namespace game
