#pragma once

#include <optional>
#include <string>

#include "core/jobs/BaseThreadEvent.h"
#include "core/jobs/BaseThreadEventHelper.h"
#include "resource/bundles/SandBoxResManager.h"

namespace game {

/// The worker that reads the list of downloaded bundles, once.
class ThreadParseSandBoxFileEvent : public BaseThreadEvent {
public:
    bool OnUpdate() override;

private:
    bool isCheck_ = false;
};

class ThreadParseSandBoxFileEventHelper
    : public BaseThreadEventHelper<ThreadParseSandBoxFileEvent, ThreadParseSandBoxFileEventHelper> {
public:
    using CallBack = engine::Delegate<void(const SandBoxResManager::Paths&)>;

    /// Before `Register`.
    void SetCallBack(CallBack callBack);
    /// Any thread.
    void SetData(SandBoxResManager::Paths data);

    bool OnUpdateCheck() override;

private:
    friend class Singleton<ThreadParseSandBoxFileEventHelper>;
    ThreadParseSandBoxFileEventHelper() = default;

    CallBack actionCallBack_;
    std::optional<SandBoxResManager::Paths> setData_;  // guarded by `lockObject`
};

}  // namespace game
