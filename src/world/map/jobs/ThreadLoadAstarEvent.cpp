/*
 * Parses navigation meshes on a worker: each pass of OnUpdate has the helper take one request, run
 * Load on it and queue either the mesh or the text of ErrorLine.
 */
#include "world/map/jobs/ThreadLoadAstarEvent.h"

#include <fmt/format.h>

#include "engine/path/NavMesh.h"

namespace game {

bool ThreadLoadAstarEvent::OnUpdate() { return ThreadLoadAstarEventHelper::Instance().LoadNext(); }

LoadAstarOutInfo ThreadLoadAstarEvent::Load(const LoadAstarInfo& info) {
    auto mesh = std::make_shared<engine::NavMesh>();
    mesh->Read(info.bytes.View());
    return {info.mapPath, std::move(mesh)};
}

std::string ThreadLoadAstarEvent::ErrorLine(const LoadAstarInfo& info, const char* reason) {
    return fmt::format("Async Load Star Path:{}: {}", info.mapPath, reason);
}

}  // namespace game
