#pragma once

#include <deque>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "core/jobs/BaseThreadEvent.h"
#include "core/jobs/BaseThreadEventHelper.h"
#include "resource/bundles/BundleFile.h"

namespace game {

/// A worker that reads, checks and descrambles bundles, and decodes their images.
class ThreadResStepLoadEvent : public BaseThreadEvent {
public:
    bool OnUpdate() override;
};

class ThreadResStepLoadEventHelper
    : public BaseThreadEventHelper<ThreadResStepLoadEvent, ThreadResStepLoadEventHelper> {
public:
    using CallBack =
        engine::Delegate<void(const std::string& bundlePath, BundleFile::Content& content)>;

    int eventNum() const override { return 3; }

    void SetCallBack(CallBack callBack) { actionCallBack_ = std::move(callBack); }
    /// The callback follows in a later frame, also when the file cannot be had.
    void AddData(BundleFile file);

    // For the workers.
    std::optional<BundleFile> GetPath();
    void SetCompData(const std::string& bundlePath, BundleFile::Content content);

    bool OnUpdateCheck() override;

private:
    friend class Singleton<ThreadResStepLoadEventHelper>;
    ThreadResStepLoadEventHelper() = default;

    CallBack actionCallBack_;
    int unfinished_ = 0;  // files that the callback has not heard of
    // Guarded by `lockObject`.
    std::deque<BundleFile> queWaiteLoad_;
    std::vector<std::pair<std::string, BundleFile::Content>> listComp_;
};

}  // namespace game
