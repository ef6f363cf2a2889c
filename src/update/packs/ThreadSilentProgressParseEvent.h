#pragma once

#include <cstdint>

#include "core/jobs/BaseThreadEvent.h"
#include "core/jobs/OneShotHelper.h"
#include "resource/bundles/SandBoxResManager.h"
#include "resource/tables/HotFixFileTableManager.h"

namespace game {

/// The packs from this one on are downloaded in the background.
inline constexpr std::int32_t kFirstBackgroundPack = 2;

/// The files and bytes of all background packs, and how many of them are here.
struct SilentProgress {
    int totalFileNum = 0;
    int curFileNum = 0;
    std::int64_t totalBytes = 0;
    std::int64_t curBytes = 0;
};

/// The worker that counts them when the background download begins.
class ThreadSilentProgressParseEvent : public BaseThreadEvent {
public:
    struct Input {
        HotFixFileTableManager::Info table;
        SandBoxResManager::Paths setSandBox;
    };

    bool OnUpdate() override;
};

class ThreadSilentProgressParseEventHelper
    : public OneShotHelper<ThreadSilentProgressParseEvent, ThreadSilentProgressParseEventHelper,
                           ThreadSilentProgressParseEvent::Input, SilentProgress> {
    friend class Singleton<ThreadSilentProgressParseEventHelper>;
    ThreadSilentProgressParseEventHelper() = default;
};

}  // namespace game
