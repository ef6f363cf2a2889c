#include "actor/showcase/LookAtOtherPlayer.h"
#include "actor/showcase/NPCExhibition.h"
#include "control/player/PlayerDeriveFacade.h"
#include "engine/draw/Camera.h"
#include "render/effects/EffectMgr.h"
#include "session/Global.h"
#include "tests/support/ClientTest.h"

namespace game {
namespace {

using engine::SceneObject;

struct ShowcaseTest : ClientTest {
    ShowcaseTest() : ClientTest(Stage::InGame) {
        Server("life off");
        Server("crowd 0");
    }

    static int Pointers() {
        return static_cast<int>(
            std::ranges::count_if(EffectMgr::Instance->Owner().AllInChildren<engine::Transform>(),
                                  [](const auto& at) { return at->Owner().Name() == "Dot1"; }));
    }
};

TEST_F(ShowcaseTest, TheWorldComesBackWhenTheCharacterGoes) {
    SceneObject& person = SceneObject::Create("Person");
    person.GetTransform().SetPosition(
        PlayerDeriveFacade::GetGhostGameObject()->GetTransform().Position());
    person.Add<NPCExhibition>().Move(2, 1.5f, 10);
    const engine::Handle camera(SceneObject::Find("OtherCamera(Clone)"));
    const auto ahead = [&] {
        return camera->GetTransform().Position().z - person.GetTransform().Position().z;
    };
    ASSERT_TRUE(camera);
    EXPECT_NEAR(ahead(), 2.5, 0.01);
    RunSeconds(0.4f);
    EXPECT_NEAR(ahead(), 2, 0.01);
    EXPECT_FALSE(Global::Instance().MainCamera()->Owner().ActiveSelf());

    engine::DestroyNow(&person);
    EXPECT_FALSE(camera);
    EXPECT_TRUE(Global::Instance().MainCamera()->Owner().ActiveSelf());
}

TEST_F(ShowcaseTest, APersonWhoWasShownEarlierLeavesTheWorldHidden) {
    SceneObject& person = SceneObject::Create("Person");
    auto& showcase = person.Add<NPCExhibition>();
    showcase.Move(2, 1.5f, 10);
    showcase.Restore();
    SceneObject& world = Global::Instance().MainCamera()->Owner();
    world.SetActive(false);  // as behind the title
    engine::DestroyNow(&person);
    EXPECT_FALSE(world.ActiveSelf());
}

TEST_F(ShowcaseTest, ALivingPlayerHasOnePointerForEachOtherPlayer) {
    SceneObject::Create("Pointers").Add<LookAtOtherPlayer>().Init("UI/Pointer");
    const auto shows = [](int count) {
        RunSeconds(1);
        return Pointers() == count;
    };
    const std::string first = std::to_string(std::stoi(Server("crowd 3")));
    EXPECT_TRUE(shows(3)) << Pointers();
    Server("remove " + first);
    EXPECT_TRUE(shows(2)) << Pointers();
    Server("hurt me 100000");
    EXPECT_TRUE(shows(0)) << Pointers();
}

}  // namespace
}  // namespace game
