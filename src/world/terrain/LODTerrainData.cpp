/*
 * Fills a tile's layers, lighting values and patch geometry from its file and, outside play mode,
 * keeps editable grids of heights and layer weights beside them. The constructor takes the layer
 * slots and texture sizes from the configuration, which sets the limits that reading later checks
 * or loops over. Reading follows the order of the file: layers, optional lighting, geometry, then
 * the grids. Edits go into the grids and raise a flag, and the texture getters redraw from the
 * grids while that flag is set.
 */
#include "world/terrain/LODTerrainData.h"

#include <algorithm>
#include <cmath>

#include "world/assets/AssetLibrary.h"
#include "world/assets/BinaryReader.h"
#include "world/scene/GameScene.h"
#include "world/terrain/Splat.h"

namespace game {

namespace {

constexpr std::int32_t kSplatsTag = 10016;
constexpr std::int32_t kLightingTag = 10020;
constexpr std::int32_t kWeightsTag = 10013;
constexpr std::size_t kPatchVertices =
    std::size_t{LODTerrainData::kPatchSide} * LODTerrainData::kPatchSide;

std::shared_ptr<TerrainConfig> MainConfig() {
    const GameScene* scene = GameScene::mainScene.get();
    return scene != nullptr ? scene->terrainConfig() : std::make_shared<TerrainConfig>();
}

engine::Texture& MakeTexture(engine::OwnedAsset<engine::Texture>& owner, const char* name, int side,
                             const auto& colorAt) {
    engine::Texture& texture = owner.Make(name, side, side);
    // Clamping keeps filtering at one edge from blending in texels of the opposite edge.
    texture.SetWrap(engine::TextureWrap::Clamp);
    for (int x = 0; x < side; ++x) {
        for (int y = 0; y < side; ++y) texture.SetPixel(x, y, colorAt(x, y));
    }
    texture.Apply();
    return texture;
}

}  // namespace

// The initialisers read members set before them, so they rely on the declaration order in the
// class. Clamping the layer count to 1 to 4 guarantees that `splats[0]` exists and that each layer
// has its own component in `Weights`; a configured 6 becomes 4.
LODTerrainData::LODTerrainData()
    : terrainConfig(MainConfig()),
      heightmapResolution(terrainConfig->heightmapResolution),
      splatmapResolution(terrainConfig->splatmapResolution),
      spaltsmapLayers(std::clamp(terrainConfig->spaltsmapLayers, 1, Weights::length())),
      size(terrainConfig->tileSize, terrainConfig->maxTerrainHeight, terrainConfig->tileSize),
      splats(static_cast<std::size_t>(spaltsmapLayers)) {
    splats[0] = terrainConfig->baseSplat;
    if (GameScene::isPlaying) return;
    heightmap = {kHeightmapSide, kHeightmapSide, terrainConfig->defaultTerrainHeight};
    splatsmap = {splatmapResolution, splatmapResolution, Weights(1, 0, 0, 0)};
    MakeSplatTexture();
}

void LODTerrainData::Release() {
    triangles = {};
    vertices = {};
    normals = {};
    heightmap = {};
    splatsmap = {};
}

int LODTerrainData::splatsCount() const {
    // The search stops at the first gap: with four slots and two layers read this gives 2, and
    // with no empty slot it gives 4.
    return static_cast<int>(std::ranges::find(splats, nullptr) - splats.begin());
}

void LODTerrainData::LoadTerrainNormal() {
    const GameScene* scene = GameScene::mainScene.get();
    if (scene == nullptr || !scene->IsLitInRealTime() || !splats[0]) {
        normalmap0 = nullptr;  // other tiles share it, and it goes with the scene
    } else if (!normalmap0) {
        // The name comes from the first layer's key, so the layers must be read before the
        // lighting values.
        normalmap0 = AssetLibrary::LoadTexture(splats[0]->key + "_n", LoadType::Type_Auto);
    }
}

// ---- the file ----

void LODTerrainData::Read(std::string_view bytes) {
    BinaryReader reader(bytes);
    // Without this tag the layers and geometry are skipped, and the slots keep what the
    // constructor put there.
    if (reader.ReadTag(kSplatsTag)) {
        ReadSplats(reader);
        if (reader.ReadTag(kLightingTag)) ReadLighting(reader);
        ReadGeometry(reader);
    }
    if (!GameScene::isPlaying) ReadEditableGrids(reader);
}

void LODTerrainData::ReadSplats(BinaryReader& reader) {
    const std::size_t count = reader.ReadCount(1);
    if (count > splats.size()) throw engine::DataError("the tile has too many layers");
    for (std::size_t i = 0; i < count; ++i) {
        // A new object for each layer leaves the configuration's shared `baseSplat`, which may sit
        // in slot 0, unchanged.
        const auto splat = std::make_shared<Splat>();
        splat->key = reader.ReadString();
        splat->tilingOffset = reader.ReadVector4();
        splat->texture = AssetLibrary::LoadTexture(splat->key, LoadType::Type_Auto);
        splats[i] = splat;
    }
}

void LODTerrainData::ReadLighting(BinaryReader& reader) {
    LoadTerrainNormal();
    // The list follows the order of the values in the file, so reordering it would load them into
    // the wrong fields.
    for (float* value : {&bumpScale0, &bumpScale1, &intensigy, &shininess, &ambientIntensity,
                         &diffIntensity, &glossiness}) {
        *value = reader.ReadSingle();
    }
}

void LODTerrainData::ReadGeometry(BinaryReader& reader) {
    vertices = reader.ReadArray<engine::Vector3>();
    triangles = reader.ReadArray<std::int32_t>();
    uvs = reader.ReadArray<engine::Vector2>();
    normals = reader.ReadArray<engine::Vector3>();
    tangents = reader.ReadArray<engine::Vector4>();

    // All tiles are drawn with the triangles of the standard patch.
    const auto isForPatch = [](std::size_t count) { return count == 0 || count == kPatchVertices; };
    // One infinite or NaN component makes the whole sum non-finite, so a single test covers all
    // three.
    const auto isFinite = [](engine::Vector3 at) { return std::isfinite(at.x + at.y + at.z); };
    // Vertices are required, 17 * 17 = 289 of them, while normals and tangents may be left out
    // entirely. The arrays are already stored by now, so a throw leaves them filled.
    if (vertices.size() != kPatchVertices || !isForPatch(normals.size()) ||
        !isForPatch(tangents.size()) || !std::ranges::all_of(vertices, isFinite)) {
        throw engine::DataError("the tile does not have 17 by 17 vertices");
    }
}

void LODTerrainData::ReadEditableGrids(BinaryReader& reader) {
    heightmap = {kHeightmapSide, kHeightmapSide};
    // The file runs along z first for each x, while the grid takes z as its first index.
    for (int x = 0; x < kHeightmapSide; ++x) {
        for (int z = 0; z < kHeightmapSide; ++z) heightmap(z, x) = reader.ReadSingle();
    }
    if (!reader.AtEnd() && reader.ReadTag(kLightingTag)) ReadLighting(reader);
    if (!reader.AtEnd() && reader.ReadTag(kWeightsTag)) {
        // Starting from zero matters when fewer than four layers are configured: with two, only r
        // and g are read, and b and a stay 0.
        splatsmap = {splatmapResolution, splatmapResolution, Weights(0)};
        for (int x = 0; x < splatmapResolution; ++x) {
            for (int y = 0; y < splatmapResolution; ++y) {
                for (int layer = 0; layer < spaltsmapLayers; ++layer)
                    splatsmap(y, x)[layer] = reader.ReadSingle();
            }
        }
    }
    // Also needed when the file has no weights, as the texture is then drawn from the grid already
    // held.
    MakeSplatTexture();
}

// ---- authoring ----

void LODTerrainData::MakeSplatTexture() {
    MakeTexture(splatTexture_, "splat weights", splatmapResolution, [&](int x, int y) {
        Weights weights = splatsmap.ValueOr(y, x, Weights(0));
        for (int layer = spaltsmapLayers; layer < Weights::length(); ++layer) weights[layer] = 0;
        return engine::Color{weights.r, weights.g, weights.b, weights.a};
    });
}

engine::Texture* LODTerrainData::splatsmapTex() {
    if (isSplatsmapDirty_) MakeSplatTexture();
    return splatTexture_.get();
}

engine::Texture* LODTerrainData::heightmapTex() {
    if (!isHeightmapDirty_) return heightTexture_.get();
    return &MakeTexture(heightTexture_, "heights", heightmapResolution, [&](int x, int y) {
        // Scales by the maximum height: 50 out of 200 becomes a grey of 0.25.
        const float grey = heightmap.ValueOr(x, y, 0) / size.y;
        return engine::Color{grey, grey, grey, 1};
    });
}

Array2D<float> LODTerrainData::GetHeights(int xBase, int yBase, int width, int height) const {
    // The grid's first index is z, so the y base and the height go before the x base and the
    // width.
    return heightmap.Block(yBase, xBase, height, width, 0);
}

void LODTerrainData::SetHeights(int xBase, int yBase, const Array2D<float>& heights) {
    heightmap.Paste(yBase, xBase, heights);
    isHeightmapDirty_ = true;
}

void LODTerrainData::SetHeights(int xBase, int yBase, int width, int height, float value) {
    SetHeights(xBase, yBase, {height, width, value});
}

Array2D<LODTerrainData::Weights> LODTerrainData::GetSplatsmap(int xBase, int yBase, int width,
                                                              int height) const {
    return splatsmap.Block(yBase, xBase, height, width, Weights(0));
}

void LODTerrainData::SetSplasmap(int xBase, int yBase, const Array2D<Weights>& map) {
    splatsmap.Paste(yBase, xBase, map);
    isSplatsmapDirty_ = true;
}

}  // namespace game
