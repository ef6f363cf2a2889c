/*
 * Declares the job that turns the bytes of a navigation mesh into a shared mesh, together with the
 * helper that queues requests and results between the caller and the worker.
 */
#pragma once

#include <memory>
#include <string>

#include "engine/base/SharedBytes.h"
#include "world/map/jobs/MapJobHelper.h"

namespace engine {
class NavMesh;
}

namespace game {

struct LoadAstarInfo {
    engine::SharedBytes bytes;
    // Plays no part in parsing; it labels the result and the error line.
    std::string mapPath;
};

struct LoadAstarOutInfo {
    std::string mapPath;
    std::shared_ptr<engine::NavMesh> data;
};

/// Reads a map's navigation mesh.
class ThreadLoadAstarEvent : public BaseThreadEvent {
public:
    bool OnUpdate() override;

    static LoadAstarOutInfo Load(const LoadAstarInfo& info);
    static std::string ErrorLine(const LoadAstarInfo& info, const char* reason);
};

class ThreadLoadAstarEventHelper
    : public MapJobHelper<ThreadLoadAstarEvent, ThreadLoadAstarEventHelper, LoadAstarInfo,
                          LoadAstarOutInfo> {};

}  // namespace game
