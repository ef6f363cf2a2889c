#include <gtest/gtest.h>

#include <glm/geometric.hpp>
#include <map>

#include "engine/base/ByteReader.h"
#include "tests/support/ClientTest.h"
#include "tests/world/Bytes.h"
#include "world/scene/GameScene.h"
#include "world/terrain/LODTerrain.h"
#include "world/terrain/LODTerrainData.h"
#include "world/terrain/TerrainData.h"
#include "world/terrain/TerrainIndexGenerator.h"

namespace game {
namespace {

using engine::Vector3;

TEST(TerrainIndexGenerator, EveryPatchIsCoveredOnceAndStitchedSidesSkipOddVertices) {
    for (int variant = 0; variant < 3 * 16; ++variant) {
        const int size = std::array{17, 9, 5}[variant / 16];
        const int mask = variant % 16;
        SCOPED_TRACE(fmt::format("size {}, mask {}", size, mask));
        const auto indices = TerrainIndexGenerator::GetTriangles(mask, size);
        ASSERT_EQ(std::ssize(indices), size * size * 6);

        const auto at = [&](int index) { return Vector3(index / size, 0, index % size); };
        float area = 0;
        std::map<std::pair<int, int>, int> edges;
        for (std::size_t i = 0; i < indices.size() && indices[i] != indices[i + 1]; i += 3) {
            const Vector3 first = at(indices[i]);
            const float upwards =
                glm::cross(at(indices[i + 1]) - first, at(indices[i + 2]) - first).y;
            EXPECT_GT(upwards, 0);
            area += upwards / 2;
            for (int k = 0; k < 3; ++k) ++edges[{indices[i + k], indices[i + (k + 1) % 3]}];
        }
        EXPECT_EQ(area, (size - 1) * (size - 1));
        for (const auto& [edge, count] : edges) {
            EXPECT_EQ(count, 1);
            if (edges.contains({edge.second, edge.first})) continue;
            const Vector3 middle = (at(edge.first) + at(edge.second)) / 2.0f;
            const int side = middle.x == 0          ? 1
                             : middle.x == size - 1 ? 2
                             : middle.z == size - 1 ? 4
                             : middle.z == 0        ? 8
                                                    : 0;
            ASSERT_NE(side, 0) << "a crack inside";
            EXPECT_EQ(glm::distance(at(edge.first), at(edge.second)), (mask & side) != 0 ? 1 : 2);
        }
    }
}

/// A tile file without layers, whose patch rises to the east.
std::string TileFile(const std::string& lighting = "", int vertices = 289) {
    std::string file = Bytes(10016, 0) + lighting + Bytes(vertices);
    for (int i = 0; i < vertices; ++i)
        file += Bytes(Vector3(i % 17 * 2 - 16, i % 17, i / 17 * 2 - 16));
    return file + Bytes(0, 0, 0, 0);
}

class TerrainTest : public ClientTest {
protected:
    TerrainTest() { GameScene::Create(true); }

    static std::shared_ptr<LODTerrainData> Read(const std::string& file) {
        const auto data = std::make_shared<LODTerrainData>();
        data->Read(file);
        return data;
    }
    static LODTerrain& Make(const std::string& file) {
        return LODTerrain::CreateTerrainGameObject(Read(file));
    }
    static const engine::Mesh& Shown(const LODTerrain& terrain) {
        return *terrain.terrainRenderer->GetMesh();
    }
};

TEST_F(TerrainTest, ADamagedTileFileIsRefused) {
    const std::pair<const char*, std::string> cases[] = {
        {"empty", ""},
        {"cut short", TileFile().substr(0, 1000)},
        {"five layers", Bytes(10016, 5) + std::string(200, '\0')},
        {"two billion vertices", Bytes(10016, 0, 2000000000)},
        {"another patch", TileFile("", 81)},
    };
    for (const auto& [name, file] : cases) EXPECT_THROW(Read(file), engine::DataError) << name;
}

TEST_F(TerrainTest, LightingValuesAndGeometryAreOptional) {
    const auto lit = Read(TileFile(Bytes(10020, 2.f, 3.f, 4.f, 5.f, 6.f, 7.f, 8.f)));
    EXPECT_EQ(lit->bumpScale0, 2);
    EXPECT_EQ(lit->shininess, 5);
    EXPECT_EQ(lit->glossiness, 8);
    EXPECT_EQ(lit->vertices.back(), Vector3(16, 16, 16));

    const LODTerrain& bare = Make(Bytes(0));
    RunFrames(7);
    EXPECT_EQ(bare.terrainData->splatsCount(), 1);
    EXPECT_EQ(Shown(bare).PartCount(), 0u);
}

TEST_F(TerrainTest, ATileIsShownInItsSixthFrameAndLeavesNothingBehind) {
    const std::size_t assets = engine::Asset::Count();
    LODTerrain& terrain = Make(TileFile());
    RunFrames(5);
    EXPECT_FALSE(terrain.terrainRenderer->Enabled());
    RunFrames(1);
    EXPECT_TRUE(terrain.terrainRenderer->Enabled());
    EXPECT_EQ(Shown(terrain).triangles[0].size(), 1536u);
    EXPECT_EQ(Shown(terrain).uv[17], engine::Vector2(0, 0.9375f));
    EXPECT_EQ(terrain.matrial->GetShader(), engine::Shader::Find("Corvane/TerrainMobile"));
    EXPECT_TRUE(terrain.matrial->IsKeywordOn("REALTIME_LIGHTING_OFF"));
    EXPECT_EQ(terrain.matrial->GetFloat("_Shininess"), terrain.terrainConfig->terrainShininess);
    EXPECT_EQ(terrain.matrial->GetVector("m_uv_Splat2"), engine::Vector4(8, 8, 0, 0));

    engine::DestroyNow(&terrain.Owner());
    EXPECT_EQ(engine::Asset::Count(), assets);
}

TEST_F(TerrainTest, AFinerTileIsStitchedWhenItsNeighbourBecomesCoarser) {
    LODTerrain& fine = Make(TileFile());
    LODTerrain& coarse = Make(TileFile());
    fine.left = &coarse;
    coarse.right = &fine;
    fine.enableLOD = coarse.enableLOD = true;
    RunFrames(6);
    const auto usesOddLeftVertex = [&] {
        return std::ranges::count(Shown(fine).triangles[0], 1u) > 0;
    };
    EXPECT_TRUE(usesOddLeftVertex());

    coarse.lodLevel = 1;
    RunFrames(1);
    EXPECT_FALSE(usesOddLeftVertex());
    EXPECT_EQ(coarse.GetEdgeMask(), 15);
    EXPECT_EQ(Shown(coarse).Name(), "Mesh Lod 1");
    ASSERT_EQ(Shown(coarse).vertices.size(), 81u);
    EXPECT_EQ(Shown(coarse).vertices[9], Vector3(-12, 2, -16));
}

TEST_F(TerrainTest, AuthoredTilesShareTheirSeamNormalsAndWriteTheirHeightsBack) {
    GameScene::host = GameScene::Host::EditorEditing;
    GameScene& scene = GameScene::Create(true);
    scene.terrainData = std::make_unique<TerrainData>(480, 480, 4, 200, 50);
    for (int x = 0; x < 40; ++x)
        scene.terrainData->SetHeights(256 + x, 0, 1, 480, 50.0f + x);  // a slope east of 16
    const auto build = [](float x) -> LODTerrain& {
        LODTerrain& tile = LODTerrain::CreateTerrainGameObject(std::make_shared<LODTerrainData>());
        tile.GetTransform().SetPosition({x, 0, 0});
        tile.Init();
        return tile;
    };
    LODTerrain& flat = build(0);
    const LODTerrain& slope = build(32);
    constexpr int kRow = 8 * 17;
    EXPECT_EQ(slope.vertices[kRow + 5].y, 60);
    EXPECT_LT(glm::distance(slope.normals[kRow + 5], glm::normalize(Vector3(-1, 1, 0))), 1e-4);
    EXPECT_EQ(slope.normals[kRow], flat.normals[kRow + 16]);
    EXPECT_LT(glm::distance(glm::abs(flat.tangents[kRow + 5]), engine::Vector4(1, 0, 0, 1)), 1e-4);

    flat.vertices[kRow + 8].y = 70;
    flat.Geometry2TerrainData();
    EXPECT_EQ(scene.terrainData->GetHeight(240, 240), 70);
    flat.vertices[kRow + 8].y = 80;
    flat.CopyTo(*scene.terrainData);
    EXPECT_EQ(scene.terrainData->GetHeight(240, 240), 80);

    flat.terrainData->SetSplasmap(3, 5, {1, 1, engine::Vector4(0, 1, 0, 0)});
    EXPECT_EQ(flat.terrainData->splatsmapTex()->GetPixel(3, 5), (engine::Color{0, 1, 0, 0}));
    EXPECT_EQ(flat.terrainData->splatsmapTex()->GetPixel(5, 3), (engine::Color{1, 0, 0, 0}));
}

}  // namespace
}  // namespace game
