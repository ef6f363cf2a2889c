#include <glm/geometric.hpp>

#include "core/frame/GameStateMgr.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "render/environment/CorvaneFogPro.h"
#include "render/post/Bloom.h"
#include "resource/bundles/ResLoadDataManager.h"
#include "session/Global.h"
#include "tests/world/scene/SmallSceneTest.h"
#include "world/map/GameMapManager.h"

namespace game {
namespace {

using engine::Handle;
using engine::SceneObject;
using engine::Vector3;

class StreamingTest : public SmallSceneTest {
protected:
    /// With the camera's root above the eye, so that nothing is shown ahead of it.
    static void Stand(Vector3 eye, int updates = 1) {
        Global::Instance().Camera_Game_Root()->GetTransform().SetPosition(eye);
        Look(eye, updates);
    }
    static GameObjectUnit& Unit(int id) { return *Scene().FindUnitInRegions(id); }
    static int CountShown(const auto& list) {
        return static_cast<int>(
            std::ranges::count_if(list, [](const auto& each) { return each->visible; }));
    }
};

TEST_F(StreamingTest, TilesJoinWithin75UnitsAndLeaveBeyond83) {
    Load();
    Tile& tile = *Scene().GetTileAt({96, 0, 0});
    const std::pair<float, bool> way[] = {{21, false}, {28, true}, {13, true}, {12.9f, false}};
    for (const auto& [x, isShown] : way) {
        Stand({x, 0, 0}, 40);
        EXPECT_EQ(Scene().ContainTile(&tile), isShown) << x;
        EXPECT_EQ(tile.visible, isShown) << x;
    }
}

TEST_F(StreamingTest, WhileLoadingAllTilesWaitAndTheNearestComeFirst) {
    Load();
    GameStateMgr::setState(GameState::Loading);
    const Vector3 corner(-192, 0, -192);
    Stand(corner, 9);
    EXPECT_EQ(Scene().tiles.size(), 225u);
    EXPECT_EQ(CountShown(Scene().tiles), 9);
    for (const auto& tile : Scene().tiles) EXPECT_EQ(tile->visible, tile->viewDistance < 50 * 50);
}

TEST_F(StreamingTest, CompletionIsReportedOnceWhenTheLoaderHasAllElse) {
    Load();
    int reports = 0;
    Scene().sceneLoadCompleListener = engine::Action::Closure([&] {
        ++reports;
        throw std::runtime_error("is dropped");
    });
    GameMapManager::ResetLoadMapStep();
    for (int flag = 0; flag < 11; ++flag) GameMapManager::SetLoadMapStep(LoadStep{flag});
    Stand({}, 5);
    EXPECT_EQ(reports, 0);
    GameMapManager::SetLoadMapStep(LoadStep{12});
    Stand({}, 5);
    EXPECT_EQ(reports, 1);
    Scene().ResetLoad();
    Stand({}, 3);
    EXPECT_EQ(reports, 1);
    Stand({});
    EXPECT_EQ(reports, 2);
}

TEST_F(StreamingTest, PropsComeAndGoOneAtATimeAndKeepTheirInstances) {
    TileEntry tile;
    for (int id = 0; id < 20; ++id) tile.units.push_back({.id = id, .at = {0, 20, id * 0.01f}});
    Load({}, {tile});
    Stand({24.1f, 0, 0}, 10);
    EXPECT_EQ(Scene().unitCount(), 0) << "they show within 24 units";
    while (Scene().unitCount() == 0) Stand({23.9f, 0, 0});
    Stand({23.9f, 0, 0}, 9);
    EXPECT_EQ(CountShown(Scene().units), 10);
    Stand({23.9f, 0, 0}, 10);

    std::set<SceneObject*> instances;
    for (const auto& unit : Scene().units) instances.insert(unit->ins.get());
    EXPECT_EQ(instances.size(), 20u) << "each gets the model that they share";
    const Handle<SceneObject> first = Unit(0).ins;
    EXPECT_EQ(first->GetTransform().Position(), Vector3(0, 20, 0));
    EXPECT_EQ(first->GetTransform().LocalScale(), Vector3(1, 2, 3));

    Stand({25.9f, 0, 0}, 5);
    EXPECT_EQ(Scene().unitCount(), 20) << "and hide beyond 26";
    Stand({26.1f, 0, 0}, 5);
    EXPECT_EQ(Scene().unitCount(), 15);
    EXPECT_FALSE(first->ActiveSelf());
    Stand({}, 20);
    EXPECT_TRUE(first->ActiveSelf());

    Stand({26.1f, 0, 0});
    Scene().OnDestroy();
    RunFrames();
    EXPECT_EQ(SceneObject::Find("Barrels(Clone)"), nullptr) << "nor that of the hidden one";
}

TEST_F(StreamingTest, TheNearestPropComesFirst) {
    Load({}, {{0, 0, {{1, {9, 20, 0}}, {2, {3, 20, 0}}, {3, {6, 20, 0}}}}});
    Stand({}, 2);
    EXPECT_TRUE(!Unit(1).visible && Unit(2).visible && Unit(3).visible);
}

TEST_F(StreamingTest, WhatTheCameraLooksAtStaysLonger) {
    Load({}, {{0, 0, {{1}}}});
    Stand({}, 5);
    Global::Instance().Camera_Game_Root()->GetTransform().SetPosition({0, 0, -50});
    Look({0, 0, -40}, 5);
    EXPECT_TRUE(Unit(1).visible);
    Global::Instance().Camera_Game_Root()->GetTransform().SetPosition({0, 0, -30});
    Look({0, 0, -40});
    EXPECT_FALSE(Unit(1).visible);
}

TEST_F(StreamingTest, AModelThatArrivesAfterItsUnitWasHiddenStaysHidden) {
    GameMapManager::Instance()->mLoadMapFinish = true;
    Load({}, {{0, 0, {{1}, {2}}}});
    Stand({}, 2);
    ASSERT_TRUE(Unit(1).visible && Unit(2).visible && !Unit(1).ins);
    Scene().RemoveUnit(Unit(1), /*destroy=*/false, /*cache=*/false);
    ASSERT_TRUE(RunUntil([] { return Unit(1).ins && Unit(2).ins; }));
    EXPECT_FALSE(Unit(1).ins->ActiveSelf());
    EXPECT_TRUE(Unit(2).ins->ActiveSelf());
}

TEST_F(StreamingTest, ASharedInstancePassesToTheNextSceneThatListsIt) {
    const std::vector<TileEntry> tiles{
        {0, 0, {{.id = 1, .share = Bytes(39999, 5)}, {.id = 2, .share = Bytes(39999, 6)}}}};
    Load({}, tiles);
    Stand({}, 3);
    const Handle<SceneObject> kept = Unit(1).ins;
    const Handle<SceneObject> dropped = Unit(2).ins;
    Scene().OnDestroy();
    Load({.camera = Bytes(33111, 1, 5)}, tiles);
    EXPECT_FALSE(dropped);
    Stand({}, 3);
    ASSERT_TRUE(kept);
    EXPECT_EQ(Unit(1).ins, kept);
    EXPECT_TRUE(kept->ActiveSelf());
}

TEST_F(StreamingTest, MovingUnitsShowNearestFirstAndEightCastShadows) {
    Load();
    DynamicUnit& hero = Scene().CreateDynamicUnit({15, 0, 0}, kBarrels, 1, 0, 0);
    hero.AsMainUint();
    std::vector<DynamicUnit*> others;
    for (int x = 9; x > 0; --x)
        others.push_back(&Scene().CreateDynamicUnit({x, 0, 0}, kBarrels, 1, 0, 0));
    Stand({}, 6);
    for (const DynamicUnit* unit : others) {
        EXPECT_EQ(unit->visible, unit->position.x <= 2);
        EXPECT_EQ(unit->shadowCastingMode == engine::ShadowCasting::On, unit->position.x <= 7);
    }
    EXPECT_EQ(hero.shadowCastingMode, engine::ShadowCasting::On);

    // One that leaves from out of range goes at once, and its object is used again.
    others[0]->willRemoved = true;
    others[0]->position.x = 19;
    const int ticks = others[1]->tick;
    Stand({});
    EXPECT_EQ(Scene().unitCount(), 9);
    EXPECT_EQ(others[1]->tick, ticks + 1);
    EXPECT_EQ(&Scene().CreateDynamicUnit({}, kBarrels, 1, 0, 12), others[0]);
    EXPECT_EQ(Scene().FindUnit("Unit_501011"), others[0]);
    EXPECT_EQ(Scene().FindUnit("Unit_abc"), nullptr);
    EXPECT_EQ(others[0]->far, 14);
}

TEST_F(StreamingTest, TheQualityDecidesWhichPostEffectsRun) {
    Load({.lights = Bytes(70000, 2) + Text("Bloom") + '\1' + Text("CorvaneFogPro") + '\1'});
    SceneObject& camera = GameScene::m_mainCamera()->Owner();
    const auto& bloom = camera.GetOrAdd<Bloom>();
    const auto& fog = camera.Add<CorvaneFogPro>();
    Scene().postEffectsList = {"Bloom", "CorvaneFogPro", "NoSuchClass"};
    for (const GameQuality quality : {GameQuality::LOW, GameQuality::HIGH, GameQuality::MIDDLE}) {
        Scene().ActivePostEffect(quality);
        EXPECT_EQ(bloom.Enabled(), quality == GameQuality::HIGH);
        EXPECT_EQ(fog.Enabled(), quality != GameQuality::LOW);
    }
}

TEST_F(StreamingTest, ASharedInstanceOutlivesItsMapUntilOneComesWithoutIt) {
    GameMapManager::tMapRoot = &Global::Instance().MapRoot()->GetTransform();
    const SceneFile file{.camera = Bytes(33111, 1, 8)};
    const std::vector<TileEntry> tiles{{0, 0, {{.id = 1, .share = Bytes(39999, 8)}}}};
    const auto leave = [] {
        GameMapManager::Instance()->mScene = GameScene::mainScene;
        GameMapManager::Instance()->LeaveMap();
        RunFrames(2);
    };
    Load(file, tiles);
    Stand({}, 5);
    const engine::Handle<SceneObject> instance = Unit(1).ins;
    const auto& renderer = *instance->GetInChildren<engine::MeshRenderer>();
    leave();
    ASSERT_TRUE(instance);
    EXPECT_FALSE(instance->ActiveInHierarchy());
    EXPECT_TRUE(renderer.GetMesh() && renderer.SharedMaterial());

    Load(file, tiles);
    Stand({}, 5);
    EXPECT_EQ(Unit(1).ins, instance);
    EXPECT_TRUE(instance->ActiveInHierarchy());
    leave();
    Load();
    EXPECT_FALSE(instance);
    EXPECT_FALSE(
        ResLoadDataManager::Instance().HasObject("ResFile/Scenery/Barrels.velt3d", "Barrels"));
}

TEST_F(StreamingTest, AnEditorTakesOverWhatTheAuthorMoves) {
    Load({}, {{0, 0, {{.id = 1, .at = {0, 20, 0}}}}});
    GameScene::host = GameScene::Host::EditorEditing;
    Stand({}, 20);
    GameObjectUnit& unit = Unit(1);
    EXPECT_EQ(unit.ins->Name(), "Barrels:Unit_1");
    EXPECT_EQ(Scene().FindUnit(unit.ins->Name()), &unit);

    unit.ins->GetTransform().SetPosition({16, 20, 0});
    Stand({});
    EXPECT_EQ(unit.mainTile->key, "0_0_1_0");
    EXPECT_EQ(unit.tiles.size(), 2u) << "it stands on the border";
    EXPECT_NEAR(unit.center.x, 16, 1);

    Tile& tile = *unit.mainTile;
    const int layer = 1 << unit.ins->Layer();
    tile.ComputeHeights(32, layer, layer, &unit);
    EXPECT_EQ(tile.grids(0, 16), 1);
    EXPECT_EQ(tile.grids(16, 16), 0);

    Scene().RemoveUnitInEditor(unit.ins->Name());
    EXPECT_EQ(tile.unitCount() + Scene().unitCount(), 0);
    EXPECT_FALSE(unit.ins);
}

}  // namespace
}  // namespace game
