#include <gtest/gtest.h>

#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "core/frame/GameStateMgr.h"
#include "core/frame/Updater.h"
#include "engine/base/Time.h"
#include "engine/scene/SceneObject.h"
#include "session/Global.h"
#include "session/SessionDoors.h"

namespace game {
namespace {

class NotedActors : public Surroundings {
public:
    bool HasPlayer() const override { return hasPlayer; }
    void MovePlayer() override { steps += "move "; }
    void FollowPlayer() override { steps += "follow "; }
    void PlaceHeadTitles() override { steps += "titles "; }

    bool hasPlayer = false;
    std::string steps;
};

/// `Global` on an object of its own, and the rig that the package brings.
class Roots : public testing::Test {
public:
    Roots() {
        SessionDoors::loadBundle = decltype(SessionDoors::loadBundle)::Closure(
            [this](const std::string& path, bool, bool) -> engine::Object* {
                return path == "ResFile/UI/UIComponent/Camera_Game_Root" ? &rig_ : nullptr;
            });
        engine::SceneObject::Create("Camera_Game", &rig_.GetTransform()).Add<engine::Camera>();
    }
    ~Roots() override {
        SessionDoors::loadBundle = nullptr;
        for (const char* name : {"GameMain", "Camera_Game_Root", "PreLoadContainer"}) {
            if (auto* object = engine::SceneObject::Find(name)) engine::DestroyNow(object);
        }
        engine::DestroyNow(&rig_);
        engine::FreeBuried();
    }

    engine::SceneObject& rig_ = engine::SceneObject::CreateTemplate("rig");
    Global& global_ = Global::Instance();
};

TEST_F(Roots, TheFrameMovesThePlayerThenTheCameraThenTheTitles) {
    auto actors = std::make_unique<NotedActors>();
    NotedActors& notes = *actors;
    SessionDoors::surroundings = std::move(actors);
    engine::SceneObject& other = engine::SceneObject::Create("second");
    other.Add<Global>();  // stays inert
    Updater::Instance().OnUpdate();
    EXPECT_EQ(notes.steps, "");
    notes.hasPlayer = true;
    Updater::Instance().OnUpdate();
    EXPECT_EQ(notes.steps, "move follow titles ");
    engine::DestroyNow(&other);
    Updater::Instance().OnUpdate();
    EXPECT_EQ(notes.steps, "move follow titles move follow titles ");
    SessionDoors::surroundings = std::make_unique<Surroundings>();
}

TEST_F(Roots, TheCameraComesFromTheSceneOrThePackage) {
    GameStateMgr::setState(GameState::Login);
    EXPECT_FALSE(global_.HasMainCamera());
    ASSERT_NE(global_.MainCamera(), nullptr);
    EXPECT_TRUE(global_.HasMainCamera());
    EXPECT_EQ(global_.Camera_Game_Root()->Name(), "Camera_Game_Root");
    EXPECT_FALSE(global_.Camera_Game()->ActiveSelf()) << "nobody plays yet";

    // One that stands in the scene already is taken as it is.
    engine::DestroyNow(global_.Camera_Game_Root());
    engine::SceneObject& own = engine::SceneObject::Create("Camera_Game_Root");
    engine::SceneObject& camera = engine::SceneObject::Create("Camera_Game", &own.GetTransform());
    EXPECT_EQ(global_.Camera_Game(), &camera);
    EXPECT_TRUE(camera.ActiveSelf());

    // One without a camera gives way.
    engine::DestroyNow(&camera);
    const engine::Handle<engine::SceneObject> broken = &own;
    ASSERT_NE(global_.MainCamera(), nullptr);
    EXPECT_FALSE(broken);
}

TEST_F(Roots, ScriptsMayKeepTheWorldInViewButNotHidden) {
    struct Covers : Windows {
        void ShowStillWorld(bool isShown) override { still = isShown; }
        void ShowHeadTitles(bool isShown) override { titles = isShown; }
        std::optional<bool> still, titles;
    };
    const struct {
        const char* name;
        std::optional<bool> answer;
        bool state;
        std::optional<bool> titles;
    } cases[] = {
        {"no answer", std::nullopt, true, std::nullopt},
        {"refused", false, false, std::nullopt},
        {"shown all the same", false, true, true},
        {"covered", true, false, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        auto owned = std::make_unique<Covers>();
        const Covers& covers = *owned;
        SessionDoors::windows = std::move(owned);
        SessionDoors::scriptData = decltype(SessionDoors::scriptData)::Closure(
            [&](const std::string&) -> DataPacket::Pointer {
                if (!c.answer) return nullptr;
                auto answer = std::make_shared<DataPacket>();
                answer->SetBool(*c.answer);
                return answer;
            });
        global_.SetWorldCameraState(c.state);
        EXPECT_EQ(covers.titles, c.titles);
        EXPECT_EQ(covers.still, std::nullopt);
        engine::Time::NextFrame();
        engine::Routines::RunFrame();
        EXPECT_EQ(covers.still, c.titles ? std::optional(!c.state) : std::nullopt);
    }
    SessionDoors::scriptData = nullptr;
    SessionDoors::windows = std::make_unique<Windows>();
}

}  // namespace
}  // namespace game
