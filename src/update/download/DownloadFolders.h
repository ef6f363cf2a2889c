#pragma once

#include <mutex>
#include <set>
#include <string>

namespace game {

/// The folders of a downloader's files. Workers ask for them, and the main thread creates them.
class DownloadFolders {
public:
    bool CheckHasDir(const std::string& strDir);
    void AddCreateDir(const std::string& strDir);
    /// False as soon as the folder was created, or could not be.
    bool IsWaitingForDir(const std::string& strDir);
    /// Main thread only. Creates nothing outside the data folder.
    void CreatDir();

protected:
    void ForgetFolders();

private:
    std::mutex folderLock_;  // guards both sets
    std::set<std::string> existing_;
    std::set<std::string> wanted_;
};

}  // namespace game
