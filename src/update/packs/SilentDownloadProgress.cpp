#include "update/packs/SilentDownloadProgress.h"

#include <fmt/format.h>

#include "engine/scene/Transform.h"
#include "engine/ui/Label.h"
#include "update/download/ProgressText.h"
#include "update/packs/SilentDownloadManager.h"

namespace game {

using ProgressAction = SilentDownloadManager::ProgressAction;

void SilentDownloadProgress::InitData(engine::Transform* tranProgress, engine::Label* txtRate,
                                      engine::Label* txtBytes, engine::Label* txtFileNum) {
    bar_ = tranProgress;
    rate_ = txtRate;
    bytes_ = txtBytes;
    files_ = txtFileNum;
    ClearData();
    SilentDownloadManager::Instance().AddCompFileChange(
        ProgressAction::To<&SilentDownloadProgress::DataChange>(this));
}

void SilentDownloadProgress::ClearData() {
    SilentDownloadManager::Instance().RmvCompFileChange(
        ProgressAction::To<&SilentDownloadProgress::DataChange>(this));
}

void SilentDownloadProgress::DataChange(int totalFileNum, int curFileNum, std::int64_t totalBytes,
                                        std::int64_t curBytes) {
    const bool isDone = curFileNum >= totalFileNum || totalBytes <= 0;
    const float rate = isDone ? 1 : static_cast<float>(curBytes) / static_cast<float>(totalBytes);
    if (bar_) bar_->SetLocalScale({rate, 1, 1});
    if (rate_) rate_->SetContent(fmt::format("{0}%", static_cast<int>(rate * 100)));
    if (bytes_) bytes_->SetContent(BytesProgressText(curBytes, totalBytes));
    if (files_) files_->SetContent(FilesProgressText(curFileNum, totalFileNum));
}

}  // namespace game
