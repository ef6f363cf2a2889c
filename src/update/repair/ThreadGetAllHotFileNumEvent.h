#pragma once

#include <string>
#include <vector>

#include "core/jobs/BaseThreadEvent.h"
#include "core/jobs/OneShotHelper.h"

namespace game {

/// The worker that lists all files in and below a folder, with their full paths.
class ThreadGetAllHotFileNumEvent : public BaseThreadEvent {
public:
    bool OnUpdate() override;
};

class ThreadGetAllHotFileNumEventHelper
    : public OneShotHelper<ThreadGetAllHotFileNumEvent, ThreadGetAllHotFileNumEventHelper,
                           std::string, std::vector<std::string>> {
    friend class Singleton<ThreadGetAllHotFileNumEventHelper>;
    ThreadGetAllHotFileNumEventHelper() = default;
};

}  // namespace game
