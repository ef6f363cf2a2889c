#pragma once

#include "session/Global.h"
#include "tests/engine/draw/DuskScene.h"
#include "tests/support/ClientTest.h"

namespace game {

/// The client in the clearing, drawn without its windows. Nothing is drawn on the way there.
class ArrivalTest : public ClientTest {
protected:
    struct Pictures : engine::DuskScene {
        using DuskScene::ShootPair;
    };

    explicit ArrivalTest(int width = 960, int height = 540) : ClientTest(Stage::InGame) {
        RunSeconds(4);  // the effect of the arrival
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

    static engine::SceneObject& Place(const std::string& path) {
        return engine::SceneObject::Find("Arrival(Clone)")->GetTransform().FindChild(path)->Owner();
    }
    static engine::SceneObject& Hero() { return Place("Hero"); }
};

}  // namespace game
