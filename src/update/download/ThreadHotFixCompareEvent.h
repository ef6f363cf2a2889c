#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/jobs/BaseThreadEvent.h"
#include "core/jobs/BaseThreadEventHelper.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/tables/HotFixFileTableManager.h"

namespace game {

/// The worker that finds the bundles that differ from those of the server, once.
class ThreadHotFixCompareEvent : public BaseThreadEvent {
public:
    bool OnUpdate() override;
};

class ThreadHotFixCompareEventHelper
    : public BaseThreadEventHelper<ThreadHotFixCompareEvent, ThreadHotFixCompareEventHelper> {
public:
    struct Input {
        HotFixFileTableManager::Info localData;  // may be empty
        HotFixFileTableManager::Info svrData;
        std::int32_t curMaxZipID = 0;  // the highest pack that was applied
        SandBoxResManager::Paths setSandBox;
    };
    struct Result {
        std::vector<std::string> diffList;
        std::int64_t diffBytes = 0;
    };
    using CallBack = engine::Delegate<void(const std::vector<std::string>&, std::int64_t)>;

    /// Before `Register`.
    void AddCompData(Input input, CallBack callBack);

    /// For the worker: what is to be compared, once.
    std::optional<Input> Take();
    void Finish(Result result);

    bool OnUpdateCheck() override;

private:
    friend class Singleton<ThreadHotFixCompareEventHelper>;
    ThreadHotFixCompareEventHelper() = default;

    CallBack callBack_;
    // Guarded by `lockObject`.
    std::optional<Input> input_;
    std::optional<Result> result_;
};

}  // namespace game
