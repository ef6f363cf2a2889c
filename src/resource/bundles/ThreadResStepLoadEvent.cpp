#include "resource/bundles/ThreadResStepLoadEvent.h"

#include <exception>

namespace game {

bool ThreadResStepLoadEvent::OnUpdate() {
    auto& helper = ThreadResStepLoadEventHelper::Instance();
    bool hadWork = false;
    while (const auto file = helper.GetPath()) {
        hadWork = true;
        BundleFile::Content content;
        try {
            content = file->Read();
            content.ready = engine::Bundle::Prepare(content.bytes);
        } catch (const std::exception& e) {
            content = {{}, {}, e.what()};
        }
        helper.SetCompData(file->Path(), std::move(content));
    }
    return hadWork;
}

void ThreadResStepLoadEventHelper::AddData(BundleFile file) {
    {
        const std::lock_guard lock(lockObject);
        queWaiteLoad_.push_back(std::move(file));
    }
    ++unfinished_;
    Register();
}

std::optional<BundleFile> ThreadResStepLoadEventHelper::GetPath() {
    const std::lock_guard lock(lockObject);
    if (queWaiteLoad_.empty()) return std::nullopt;
    BundleFile file = std::move(queWaiteLoad_.front());
    queWaiteLoad_.pop_front();
    return file;
}

void ThreadResStepLoadEventHelper::SetCompData(const std::string& bundlePath,
                                               BundleFile::Content content) {
    const std::lock_guard lock(lockObject);
    listComp_.emplace_back(bundlePath, std::move(content));
}

bool ThreadResStepLoadEventHelper::OnUpdateCheck() {
    std::vector<std::pair<std::string, BundleFile::Content>> read;
    {
        const std::lock_guard lock(lockObject);
        read.swap(listComp_);
    }
    for (auto& [bundlePath, content] : read) {
        --unfinished_;
        actionCallBack_(bundlePath, content);
    }
    return unfinished_ > 0;
}

}  // namespace game
