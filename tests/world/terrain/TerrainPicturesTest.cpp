#include "engine/draw/Quality.h"
#include "engine/scene/World.h"
#include "tests/render/TownTest.h"
#include "world/scene/GameScene.h"
#include "world/terrain/LODTerrain.h"

namespace game {
namespace {

using TerrainPictures = TownTest;

TEST_F(TerrainPictures, ABakedTileLooksLikeItsLayersUntilTheQualityChanges) {
    Look(At(-6, 16, -2), At(-6, 0, 14));  // the crossroads before the gate
    const auto tiles = engine::World::All<LODTerrain>();
    const auto [layers, baked] = Pictures::ShootPair("terrain-bake", [&] {
        for (const auto& tile : tiles) tile->Bake(GameQuality::LOW, 512);
    });
    float difference = 0;
    for (int i = 0; i < 96 * 54; ++i) {
        difference += engine::Difference(layers.At(i % 96 * 10, i / 96 * 10),
                                         baked.At(i % 96 * 10, i / 96 * 10));
    }
    EXPECT_LT(difference / (96 * 54), 0.025f);

    const LODTerrain& tile = *engine::SceneObject::Find("MapRoot/0_0_0_0")->Get<LODTerrain>();
    EXPECT_EQ(tile.terrainRenderer->SharedMaterial()->MainTexture(), tile.bakeRT.get());
    GameScene::mainScene->ActivePostEffect(GameQuality::HIGH);
    EXPECT_FALSE(tile.bakeRT);
    EXPECT_EQ(tile.terrainRenderer->SharedMaterial(), tile.matrial.get());
}

TEST_F(TerrainPictures, ALostDrawingContextTakesNothingFromThePicture) {
    Look(At(-6, 16, -2), At(-6, 0, 14));
    for (const int quality : {engine::Quality::kLow, engine::Quality::kHigh}) {
        SCOPED_TRACE(quality);
        engine::Quality::SetLevel(quality);
        RunFrames(15);
        const auto [before, after] =
            Pictures::ShootPair("lost-context", &engine::Window::LoseContext);
        float difference = 0;
        for (int i = 0; i < 96 * 54; ++i) {
            difference += engine::Difference(before.At(i % 96 * 10, i / 96 * 10),
                                             after.At(i % 96 * 10, i / 96 * 10));
        }
        EXPECT_LT(difference / (96 * 54), 0.025f);
    }
}

TEST_F(TerrainPictures, AtTheLowQualityTheTilesInSightAreBakedAndTheFarOnesCoarser) {
    const auto count = [](const auto& condition) {
        return std::ranges::count_if(engine::World::All<LODTerrain>(), condition);
    };
    const auto baked = [&] { return count([](const auto& tile) { return bool(tile->bakeRT); }); };
    const auto coarse = [&] {
        return count([](const auto& tile) {
            return tile->Owner().template Get<engine::MeshFilter>()->mesh->Name() == "Mesh Lod 1";
        });
    };
    engine::Quality::SetLevel(engine::Quality::kLow);
    RunFrames(15);
    EXPECT_GT(baked(), 2);
    EXPECT_LT(baked(), std::ssize(engine::World::All<LODTerrain>()));
    EXPECT_GT(coarse(), 0);
    engine::Quality::SetLevel(engine::Quality::kMiddle);
    RunFrames(2);
    EXPECT_EQ(baked() + coarse(), 0);
}

}  // namespace
}  // namespace game
