#pragma once

#include <cstdint>
#include <optional>

#include "core/jobs/BaseThreadEvent.h"
#include "core/jobs/OneShotHelper.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/bundles/ZipIDConfig.h"
#include "resource/tables/HotFixFileTableManager.h"

namespace game {

/// The worker that finds the bundles that differ from those of the server.
class ThreadHotFixCompareEvent : public BaseThreadEvent {
public:
    struct Input {
        HotFixFileTableManager::Info localData;  // may be empty
        HotFixFileTableManager::Info svrData;
        std::int32_t curMaxZipID = 0;  // the highest pack that was applied
        SandBoxResManager::Paths setSandBox;
    };

    bool OnUpdate() override;
    /// After an exception: the result is nothing.
    void Reset() override;
};

class ThreadHotFixCompareEventHelper
    : public OneShotHelper<ThreadHotFixCompareEvent, ThreadHotFixCompareEventHelper,
                           ThreadHotFixCompareEvent::Input, std::optional<ZipIDConfig::DiffList>> {
    friend class Singleton<ThreadHotFixCompareEventHelper>;
    ThreadHotFixCompareEventHelper() = default;
};

}  // namespace game
