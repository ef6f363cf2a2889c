#include <gtest/gtest.h>

#include <thread>

#include "core/jobs/ThreadEventHelperManager.h"
#include "engine/base/Time.h"
#include "engine/path/NavMesh.h"
#include "tests/engine/path/TestMesh.h"
#include "tests/world/Bytes.h"
#include "world/map/jobs/ThreadLoadAstarEvent.h"
#include "world/map/jobs/ThreadLoadHeightEvent.h"

namespace game {
namespace {

// On the real clock, so that the workers run beside the polls; `./test tsan` watches them.
TEST(MapWorkers, TheLatestRequestIsAlwaysAnswered) {
    engine::Time::Start();
    auto& heights = ThreadLoadHeightEventHelper::Instance();
    auto& meshes = ThreadLoadAstarEventHelper::Instance();
    int lastHeights = 0;
    std::string lastMesh;
    heights.SetCallBack(
        ThreadLoadHeightEventHelper::CallBack::Closure([&](const LoadHeightOutInfo& out) {
            EXPECT_EQ((*out.heights)(0, 0), out.sceneID);
            lastHeights = out.sceneID;
        }));
    meshes.SetCallBack(
        ThreadLoadAstarEventHelper::CallBack::Closure([&](const LoadAstarOutInfo& out) {
            std::vector<engine::Vector3> path;
            EXPECT_TRUE(out.data->FindPath({1, 0, 1}, {7, 0, 1}, path));
            lastMesh = out.mapPath;
        }));
    const std::string mesh = engine::NavFile(std::vector<std::string>(10, ".........."));

    for (int scene = 1; scene <= 200; ++scene) {
        heights.Register();
        heights.AddEvent(
            {.sceneID = scene, .bytes = Bytes(500, 500, 1, 0, static_cast<float>(scene))});
        meshes.Register();
        meshes.AddEvent({mesh, std::to_string(scene)});
        // Most loads are overtaken by the next one, each at another moment.
        const bool isAwaited = scene % 4 == 0;
        for (int polls = scene * 5;
             (isAwaited || polls > 0) && (heights.isExecuting() || meshes.isExecuting()); --polls) {
            ThreadEventHelperManager::Instance().OnUpdate();
            std::this_thread::yield();
        }
        if (!isAwaited) continue;
        ASSERT_EQ(lastHeights, scene);
        ASSERT_EQ(lastMesh, std::to_string(scene));
    }
    ThreadManager::Instance().WaitForStopped();
}

}  // namespace
}  // namespace game
