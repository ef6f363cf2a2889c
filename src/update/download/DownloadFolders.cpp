#include "update/download/DownloadFolders.h"

#include <exception>
#include <stdexcept>

#include "core/util/Debuger.h"
#include "core/util/QFileUtils.h"
#include "engine/system/Address.h"
#include "engine/system/Device.h"

namespace game {

bool DownloadFolders::CheckHasDir(const std::string& strDir) {
    const std::lock_guard lock(folderLock_);
    return existing_.contains(strDir);
}

void DownloadFolders::AddCreateDir(const std::string& strDir) {
    const std::lock_guard lock(folderLock_);
    wanted_.insert(strDir);
}

bool DownloadFolders::IsWaitingForDir(const std::string& strDir) {
    const std::lock_guard lock(folderLock_);
    return wanted_.contains(strDir);
}

void DownloadFolders::CreatDir() {
    const std::lock_guard lock(folderLock_);
    for (const std::string& folder : wanted_) {
        try {
            if (!engine::IsPathBelow(engine::Device::PersistentPath(), folder + "/file")) {
                throw std::invalid_argument("the path is outside the data folder");
            }
            QFileUtils::CreateDir(folder);
            existing_.insert(folder);
        } catch (const std::exception& e) {
            Debuger::LogErrorFormat("热更创建目录失败：{0},{1}", folder, e.what());
        }
    }
    wanted_.clear();
}

void DownloadFolders::ForgetFolders() {
    const std::lock_guard lock(folderLock_);
    existing_.clear();
    wanted_.clear();
}

}  // namespace game
