#include "core/config/GameLayer.h"
#include "engine/anim/StateMachine.h"
#include "engine/scene/World.h"
#include "render/materials/afterimages/CanYinControl.h"
#include "render/materials/afterimages/CanYing.h"
#include "render/materials/afterimages/CanYingEffect.h"
#include "tests/render/TownTest.h"

namespace game {
namespace {

using namespace engine;

class Afterimages : public TownTest {
protected:
    Afterimages() { Eye().SetEnabled(false); }

    /// The bodies that were left behind.
    static std::vector<Handle<MeshFilter>> Bodies() {
        std::vector<Handle<MeshFilter>> bodies;
        for (const auto& each : World::All<MeshFilter>()) {
            if (each->Owner().Name() == "CanYing(Clone)" && each->IsActive())
                bodies.push_back(each);
        }
        return bodies;
    }
};

TEST_F(Afterimages, APhaseLeavesThemBetweenItsTimesAndTheyOutliveIt) {
    auto& emitter = Hero().Add<CanYingEffect>();
    emitter.effects = {{.delay = 0.5f, .playtime = 1, .interval = 0.24f, .lifeCycle = 2}};
    RunSeconds(0.45f);
    EXPECT_EQ(Bodies().size(), 0u);
    RunSeconds(1.15f);
    EXPECT_FALSE(emitter.Enabled());
    const auto bodies = Bodies();
    ASSERT_NEAR(bodies.size(), 4.5, 0.5);
    EXPECT_NE(bodies[0]->GetMesh(), bodies[3]->GetMesh()) << "each keeps its own pose";
    RunSeconds(2);
    EXPECT_EQ(Bodies().size(), 0u);

    emitter.ReStart();
    RunSeconds(1.3f);
    for (const auto& body : Bodies())
        EXPECT_NE(std::ranges::find(bodies, body), bodies.end()) << "pooled";
    EXPECT_EQ(Bodies().size(), 4u);
}

TEST_F(Afterimages, AnEmitterThatStartsAmongTwentyStaysSilent) {
    Hero().Add<CanYing>().Run(0, 0.5f, 0, 5, "");
    RunSeconds(0.6f);
    EXPECT_EQ(Hero().Get<CanYing>(), nullptr);
    auto& emitter = Hero().Add<CanYingEffect>();
    emitter.effects = {{.playtime = 10}};
    RunFrames();
    for (const auto& body : Bodies()) DestroyNow(&body->Owner());  // as with their scene
    RunSeconds(0.5f);
    EXPECT_EQ(Bodies().size(), 0u);

    emitter.ReStart();
    RunSeconds(0.5f);
    EXPECT_GT(Bodies().size(), 0u) << "the destroyed ones count no more";
}

using AfterimagesPictures = Afterimages;

TEST_F(AfterimagesPictures, ADashLeavesFadingBodies) {
    Eye().SetEnabled(true);
    Look(At(0.3f, 1.7f, -5), At(0, 1.2f, 0));
    Eye().fieldOfView = 42;
    for (const auto& part : Hero().AllInChildren<Renderer>()) {
        if (part->Owner().Name().find("Shadow") != std::string::npos) continue;
        part->Owner().SetLayer(GameLayer::Layer_Player);
        for (const auto& material : part->OwnMaterials()) {
            material->SetColor("_TintColor", {0.5f, 1.5f, 4.5f, 1});
        }
    }
    Transform& hero = Hero().GetTransform();
    hero.SetEulerDegrees({0, 90, 0});
    Hero().Get<StateMachine>()->culling = StateMachine::Culling::Nothing;
    Hero().Get<StateMachine>()->SetBool(StateMachine::Hash("move"), true);
    const auto dash = [&] {
        for (float x = -3; x < 2; x += 0.15f) {
            hero.SetPosition(At(x, 0, 0));
            SkipFrames(1);
        }
    };
    dash();
    const auto [off, on] = Pictures::ShootPair("afterimages", [&] {
        Hero().Add<CanYing>().Run(0, 0.5f, 0.1f, 0.8f, "");
        dash();
    });
    const auto change = [&, &off = off, &on = on](const Handle<MeshFilter>& body) {
        const Vector3 chest = body->GetTransform().Position() + Vector3(0.1f, 1.1f, 0);
        return Difference(on.At(Eye(), chest), off.At(Eye(), chest));
    };
    const auto bodies = Bodies();
    ASSERT_EQ(bodies.size(), 4u);
    EXPECT_GT(change(bodies[2]), 0.2f);
    const auto alpha = [](const Handle<MeshFilter>& body) {
        return body->Owner().Get<MeshRenderer>()->SharedMaterial()->GetColor("_TintColor").a;
    };
    EXPECT_GT(bodies[0]->Owner().Get<MeshRenderer>()->SharedMaterial()->Queue(), RenderQueue::kSky)
        << "it is transparent";
    EXPECT_LT(alpha(bodies[0]), alpha(bodies[3]) - 0.2f);
}

}  // namespace
}  // namespace game
