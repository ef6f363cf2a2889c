#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "core/jobs/BaseThreadEvent.h"
#include "core/jobs/OneShotHelper.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/bundles/ZipIDConfig.h"
#include "resource/tables/HotFixFileTableManager.h"

namespace game {

/// The worker that checks the bundle files against a resource table, a few in each pass.
class ThreadRepairClientEvent : public BaseThreadEvent {
public:
    struct Input {
        std::int32_t zipID = 0;  // the highest pack that was applied
        HotFixFileTableManager::Info info;
        HotFixFileTableManager::Info installed;  // another one if there is an update
        std::vector<std::string> files;  // in the folder of downloaded bundles, with full paths
        SandBoxResManager::Paths setSandBox;
    };
    struct Result {
        ZipIDConfig::DiffList wanted;      // damaged, missing, or changed by the update
        std::vector<std::string> damaged;  // or missing, in the installed version
        SandBoxResManager::Paths onDisk;   // the downloaded bundles that are really there
    };

    bool OnUpdate() override;
    /// After an exception: the result is nothing.
    void Reset() override;

private:
    void ListChecks();
    void Check(const HotFixFileTableInfo::Bundle& bundle);

    std::optional<Input> input_;  // while it checks
    std::vector<const HotFixFileTableInfo::Bundle*> checks_;
    std::size_t checked_ = 0;
    Result result_;
};

class ThreadRepairClientEventHelper
    : public OneShotHelper<ThreadRepairClientEvent, ThreadRepairClientEventHelper,
                           ThreadRepairClientEvent::Input,
                           std::optional<ThreadRepairClientEvent::Result>> {
public:
    std::atomic<int> percent = 0;  // written by the worker

private:
    friend class Singleton<ThreadRepairClientEventHelper>;
    ThreadRepairClientEventHelper() = default;
};

}  // namespace game
