#pragma once

#include "data/player/PlayerInfoMgr.h"
#include "engine/anim/StateMachine.h"
#include "session/Global.h"
#include "tests/engine/draw/DuskScene.h"
#include "tests/support/ClientTest.h"

namespace game {

/// The hero alone at a mark of the town, drawn without the windows by a camera that does not follow
/// him. Nothing is drawn on the way there.
class TownTest : public ClientTest {
protected:
    struct Pictures : engine::DuskScene {
        using DuskScene::ShootPair;
    };

    explicit TownTest(int width = 960, int height = 540, const std::string& mark = "meadow")
        : ClientTest(Stage::InGame) {
        for (const char* order : {"life off", "crowd 0", "remove monsters"}) Server(order);
        Server("goto 1001 " + mark);
        RunSeconds(4);  // the effect of the arrival
        mark_ = Hero().GetTransform().Position();
        Eye().GetTransform().SetParent(nullptr);
        engine::Window::Open({.title = "test",
                              .width = width,
                              .height = height,
                              .offscreen = true,
                              .waitForDisplay = false});
        engine::SceneObject::Find("UICamera")->SetActive(false);
    }

    static engine::Camera& Eye() { return *Global::Instance().MainCamera(); }
    static void Look(engine::Vector3 from, engine::Vector3 to) {
        Eye().GetTransform().SetPosition(from);
        Eye().GetTransform().LookAt(to);
    }
    /// Runs the frames without drawing the world, which takes long.
    static void SkipFrames(int count) {
        Eye().SetEnabled(false);
        RunFrames(count);
        Eye().SetEnabled(true);
    }

    /// Returns the point at that offset from the ground of the mark.
    engine::Vector3 At(float x, float y, float z) const { return mark_ + engine::Vector3(x, y, z); }
    /// His body.
    static engine::SceneObject& Hero() {
        return PlayerInfoMgr::Instance().mPlayer()->GetInChildren<engine::StateMachine>()->Owner();
    }

private:
    engine::Vector3 mark_{0};
};

}  // namespace game
