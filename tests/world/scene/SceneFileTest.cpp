#include "engine/base/ByteReader.h"
#include "engine/draw/Light.h"
#include "engine/draw/RenderSettings.h"
#include "tests/world/scene/SmallSceneTest.h"
#include "world/scene/WaterData.h"
#include "world/terrain/Splat.h"
#include "world/terrain/TerrainWalkableData.h"
#include "world/terrain/TileWalkableData.h"
#include "world/units/LightParser.h"

namespace game {
namespace {

using engine::Vector3;
using SceneFileTest = SmallSceneTest;

GameScene& Read(const SceneFile& file) { return GameScene::Create(false).Read(file.Write()); }

SceneFile WithEverySection() {
    return {.sizes = Bytes(999999, std::int64_t{5}, 7, 96, 32, 60001, 2),
            .camera = Bytes(10031, 30.f, 45.f, 0.f, 33111, 2, 5, 6),
            .atmosphere =
                Bytes(60003, 1, 10032, true, 2, .1f, .2f, .3f, .01f, 5.f, 70.f, 10012, 1) +
                Text("old") + Bytes(13001, false, 10041, 3, 10042, 4) + Floats(4) + Text("wind"),
            .ambient = Bytes(660001, 1) + Floats(16) + Bytes(.75f, 660002, 0),
            .water = Bytes(10010) + Floats(9) + Bytes(18.f, 1.f, 0.f) + Text("") + Text("") +
                     Bytes(10017, 9.f) + Floats(5),
            .lights = Bytes(10019, .5f, .25f, 10021, 8.f, 3.f, 1.f, 10025) + Floats(15) +
                      Bytes(10051, true) + Floats(3) + Bytes(10052, false, 10053, true, 10022) +
                      Floats(8) + Bytes(70000, 1) + Text("Bloom") + Bytes(true, 70001) + Floats(8),
            .culling = Bytes(10018, 40.f, 10023, 0.f, 10024, 5.f, 10003, 1, 2, 1, 1, 20003, 1, 5) +
                       Text("a") + Bytes(20004, 1) + Text("b"),
            .lightmaps = Bytes(1, 10008, 0) + Text("name"),
            .grids = Bytes(20011, 1, 1, 0, 20005, 1, 1, 0, 10005, 1, 1, 9, 55555, 2, 1, 1, 3, 0) +
                     Bytes(21.f, 22.f, 5.f, 5.f)};
}

TEST_F(SceneFileTest, EverySectionIsOptional) {
    const TerrainConfig plain = *Read({}).terrainConfig();
    EXPECT_EQ(Scene().sceneID, 7);
    EXPECT_EQ(std::tuple(plain.gridSize, plain.tileCountPerRegion, plain.sceneWidth),
              std::tuple(1, 25, 480));
    EXPECT_NEAR(plain.sunlightRotationVector3.x, 1, 1e-4);
    EXPECT_EQ(plain.tileCullingDistance, 75) << "in play, whatever the file says";
    EXPECT_EQ(GameScene::mapPath(), nullptr);

    const TerrainConfig full = *Read(WithEverySection()).terrainConfig();
    EXPECT_EQ(std::tuple(full.gridSize, full.heightmapResolution, full.tileCountPerSide),
              std::tuple(0.5f, 64, 3));
    EXPECT_EQ(std::tuple(full.cameraRotationY, full.fogEndDistance, full.ambientIntensity),
              std::tuple(45, 70, 0.75f));
    EXPECT_EQ(std::tuple(full.defaultWaterHeight, full.waterSpecRange, full.pointLightRangeMin),
              std::tuple(18, 9, 3));
    EXPECT_EQ(full.appendWeatherAudioId, "wind");
    EXPECT_FALSE(full.enablePointLight);
    EXPECT_EQ(full.cullingAngleFactor, 3);
    EXPECT_TRUE(Scene().realtimeLight && Scene().imageEffect && Scene().peConfig.at("Bloom"));
    EXPECT_EQ(Scene().shareIds, (std::vector{5, 6}));
    EXPECT_EQ(Scene().preloadUnitAssetTypeList, (std::vector{5, 3}));
    EXPECT_EQ(&GameScene::mapPath()->grids(),
              Scene().terrainWalkableData->GetWalkMarkersList()[0].get());
    EXPECT_EQ(Scene().getGridValue(0, 0), 3);

    Read({});
    EXPECT_EQ(GameScene::mapPath()->width(), 2) << "the grid outlives its scene";
}

TEST_F(SceneFileTest, TheBaseSplatHasThreeForms) {
    const std::pair<std::string, const char*> cases[] = {
        {Text("Sand"), "Sand"},
        {Bytes(10017) + Text("TerrainBase"), "TerrainBase"},
        {Bytes(10017) + Text("Grass") + Floats(8) + Text("Rock"), "Rock"}};
    for (const auto& [head, key] : cases) {
        const Splat& splat = *Read({.baseSplat = head}).terrainConfig()->baseSplat;
        EXPECT_EQ(splat.key, key);
        EXPECT_EQ(splat.tilingOffset.x, 4);
    }
}

TEST_F(SceneFileTest, ADamagedOneIsRefusedAndLeavesThePathGridAlone) {
    constexpr int kHuge = 0x7FFFFFFF;
    const SceneFile cases[] = {{.sizes = Bytes(7, 160, 0)},
                               {.sizes = Bytes(7, kHuge, 1)},
                               {.sizes = Bytes(7, 160, 32, 60001, kHuge)},
                               {.camera = Bytes(33111, kHuge)},
                               {.lights = Bytes(70000, 2) + Text("A") + '\1' + Text("A") + '\1'},
                               {.culling = Bytes(20003, -1)},
                               {.lightmaps = Bytes(kHuge)},
                               {.grids = Bytes(20011, kHuge, kHuge)},
                               {.grids = Bytes(10005, 65536, 65536)},
                               {.grids = Bytes(10005, 1, 1, 0, 55555, 0, 0, kHuge)}};
    for (const SceneFile& file : cases) {
        EXPECT_THROW(Read(file), engine::DataError) << "case " << &file - cases;
    }
    SceneFile full = WithEverySection();
    full.grids.clear();
    const std::string bytes = full.Write();
    for (std::size_t length = 0; length < bytes.size(); ++length) {
        EXPECT_THROW(GameScene::Create(false).Read(bytes.substr(0, length)), engine::DataError)
            << length;
    }
    EXPECT_EQ(GameScene::mapPath(), nullptr);
}

TEST_F(SceneFileTest, ATileSkipsItsGridsWhicheverFormTheyHave) {
    const std::string walkBlock = Bytes(55557, 1, 8) + Floats(3 * 32 * 32);
    const std::string forms[] = {
        Bytes(true) + Floats(33 * 33), Bytes(true, 10001) + Floats(32 * 32),
        Bytes(true, 10002) + Floats(32 * 32) + Bytes(10002) + Floats(32 * 32) + walkBlock};
    std::vector<TileEntry> tiles;
    for (int i = 0; i < 3; ++i) tiles.push_back({.x = i, .units = {{i}}, .grids = forms[i]});
    tiles[0].water = WaterRecord(19);
    tiles[1].water = Bytes(10011, 0);
    tiles[1].lightmap = Bytes(true, 3, 10007, 2.f, .5f, .5f, 0.f, .5f);
    Load({}, tiles);

    for (int i = 0; i < 3; ++i) EXPECT_NE(Scene().GetTileAt({32 * i, 0, 0})->FindUnit(i), nullptr);
    EXPECT_EQ(Scene().GetTileAt({0, 0, 0})->waterData->height, 19);
    EXPECT_EQ(Scene().GetTileAt({0, 0, 0})->waterData->alpha, 1);
    EXPECT_EQ(Scene().GetTileAt({32, 0, 0})->waterData, nullptr);
    EXPECT_EQ(Scene().GetTileAt({32, 0, 0})->lightmapPrototype().lightmapIndex, 3);
    EXPECT_EQ(Scene().GetTileAt({64, 0, 0})->mTileWalkableData->GetWalkMarkerDic().count(8), 1u);
}

TEST_F(SceneFileTest, AUnitOnTwoTilesIsOneAndLightsAndCombinedUnitsAreDroppedInPlay) {
    const std::string light = Bytes(10009, 1, 2) + Floats(4) + Bytes(3.f) + Floats(8);
    const UnitEntry wide{.id = 1, .at = {16, 20, 0}, .factor = 0};
    const std::vector<TileEntry> tiles{
        {0, 0, {wide, {.id = 2, .type = light}, {.id = 3, .type = light}}},
        {1,
         0,
         {{.id = 4, .combination = Bytes(20001, 1, false), .share = Bytes(39999, 8)},
          wide,
          {.id = 5},
          {.id = 6, .type = Bytes(10009, 4)}}}};
    Load({}, tiles);
    const GameObjectUnit& unit = *Scene().FindUnitInRegions(1);
    EXPECT_EQ(unit.tiles.size(), 2u);
    EXPECT_EQ(unit.prePath, kBarrels);
    EXPECT_EQ(unit.center, wide.at);
    EXPECT_FLOAT_EQ(unit.far, 20.5f + 0.7f * 2 + 2) << "by the default factor";
    for (const int dropped : {2, 3, 4}) EXPECT_EQ(Scene().FindUnitInRegions(dropped), nullptr);
    const GameObjectUnit& reused = *Scene().FindUnitInRegions(5);
    EXPECT_EQ(std::tuple(reused.type, reused.shareID), std::tuple(0, -1));
    EXPECT_NE(Scene().FindUnitInRegions(6)->unitParser, nullptr) << "a sound has none of its own";

    GameScene::SampleMode = true;
    Load({}, tiles);
    EXPECT_EQ(dynamic_cast<LightParser&>(*Scene().FindUnitInRegions(3)->unitParser).intensity, 3);
    EXPECT_NE(Scene().FindUnitInRegions(4), nullptr);
}

TEST_F(SceneFileTest, ARegionKeepsTheTilesBeforeTheDamage) {
    Read({});
    const std::string good = RegionFile(1, -1, {{-2, -2, {{1}}}});
    const std::string second = TileEntry{2, 2, {{2}}}.Write();
    const std::string tails[] = {second.substr(0, second.size() - 9), TileEntry{3, 0}.Write(),
                                 Text("Tile") + Floats(5) + Bytes(false, 0x7FFFFFFF)};
    for (const std::string& tail : tails) {
        Region region;
        EXPECT_THROW(region.Read(good + tail), engine::DataError);
        EXPECT_EQ(region.GetTile({160 - 80, 0, -160 - 80})->unitCount(), 1);
        EXPECT_EQ(region.GetTile({160 + 80, 0, -160 + 80})->key, "1_-1_2_2") << "its far corner";
        EXPECT_EQ(region.GetTile({160 - 81, 0, -160}), nullptr);
    }
    Region region;
    region.Read(good.substr(8) + Text("Other") + "anything");
    EXPECT_EQ(region.regionY, -1) << "without the scene's id";
}

TEST_F(SceneFileTest, ItsLightIsAppliedAndGoesWithTheScene) {
    const engine::RenderSettings& settings = engine::RenderSettings::Current();
    Read(WithEverySection()).SetData();
    EXPECT_TRUE(settings.fog);
    EXPECT_EQ(settings.fogMode, engine::FogMode::Exponential);
    EXPECT_EQ(settings.ambientLight, engine::Color());
    EXPECT_FALSE(settings.bakedSun->Enabled());
    EXPECT_EQ(settings.bakedSun->intensity, 2);
    EXPECT_NEAR(settings.bakedSun->GetTransform().Forward().x, 1, 1e-3);

    const engine::Handle<GameScene> first = GameScene::mainScene;
    GameScene& second = Read({});
    first->OnDestroy();
    RunFrames();
    EXPECT_FALSE(first || settings.fog || settings.bakedSun);
    EXPECT_EQ(GameScene::mainScene.get(), &second);
    EXPECT_EQ(GameScene::FindScene(7), &second);
    second.SetData();  // its file has no ambient light
    EXPECT_EQ(settings.ambientEquator, engine::RenderSettings().ambientEquator);
}

}  // namespace
}  // namespace game
