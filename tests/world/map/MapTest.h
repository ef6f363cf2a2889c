#pragma once

#include <fmt/format.h>

#include "actor/registry/GhostMgr.h"
#include "core/frame/GameStateMgr.h"
#include "tests/support/ClientTest.h"
#include "world/map/GameMapManager.h"
#include "world/map/GameSceneManager.h"

namespace game {

/// The hero in the town, in a world where nobody else moves.
class MapTest : public ClientTest {
protected:
    static constexpr int kTown = 1001, kMarsh = 1002, kVault = 1003, kLowerVault = 1004;

    explicit MapTest(const Files& files = {}) : ClientTest(Stage::InGame, files) {
        Server("life off");
    }

    static GameMapManager& Map() { return *GameMapManager::Instance(); }
    static int SceneId() { return GameSceneManager::Instance().SceneId(); }
    static engine::Transform& Hero() { return GhostMgr::Instance().Player()->GetTransform(); }

    /// Has the server send an enter message for the arrival of that scene.
    void SendTo(int scene) {
        Server(fmt::format("goto {}", scene));
        if (scene != SceneId()) return;
        // Within a scene the local server only moves the player.
        const auto arrival = [&](int i) {
            return Eval(fmt::format("require('LuaLogic/Data/Maps')[{}].arrival[{}]", scene, i));
        };
        Server(fmt::format(R"(send 4/60 {{"eid": {}, "sceneid": {}, "posx": {}, "posy": {}}})",
                           GhostMgr::PlayerEid(), scene, arrival(1), arrival(2)));
    }
    /// The same, and runs until the load has begun.
    void SetOut(int scene) {
        SendTo(scene);
        ASSERT_TRUE(RunUntil([=] { return SceneId() == scene && !Map().mLoadMapFinish; }, 1));
    }
    [[nodiscard]] static bool Arrive() {
        return RunUntil(
            [] { return GameStateMgr::getState() == GameState::InGame && Map().mLoadMapFinish; });
    }
    void Travel(int scene) {
        SetOut(scene);
        ASSERT_TRUE(Arrive());
    }
};

}  // namespace game
