#include "world/authoring/Brush.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/draw/assets/Material.h"
#include "engine/scene/SceneObject.h"
#include "world/scene/GameScene.h"
#include "world/terrain/LODTerrain.h"
#include "world/terrain/LODTerrainData.h"
#include "world/terrain/Splat.h"
#include "world/terrain/TerrainConfig.h"
#include "world/terrain/TerrainData.h"

namespace game {

namespace {

using engine::Vector2;
using engine::Vector3;

constexpr int kLargestPlainBrush = 3;
constexpr int kSplatSide = 32;
constexpr float kProjectorUnitsPerCell = 2 * 0.46875f;

float MoveTowards(float from, float to, float step) {
    return from < to ? std::min(from + step, to) : std::max(from - step, to);
}

/// Returns (x, z) in the main scene's heightmap; it may lie outside.
glm::ivec2 CellOf(Vector3 world) {
    const TerrainConfig& config = *GameScene::mainScene->terrainConfig();
    return glm::ceil(Vector2(world.x, world.z) +
                     Vector2(config.sceneWidth, config.sceneHeight) * 0.5f);
}

float Smoothed(const TerrainData& heights, int x, int z) {
    float sum = 0;
    for (int i = 0; i < 9; ++i) {
        const int dx = i % 3 - 1, dz = i / 3 - 1;
        sum += heights.GetHeight(x + dx, z + dz) * (dx != 0 && dz != 0 ? 0.75f : 1.0f);
    }
    return sum / 8;
}

/// The other layers share what is left; where they have nothing, the layer has all.
void SetWeight(LODTerrainData::Weights& weights, int layer, float weight) {
    weights[layer] = 0;
    const float others = weights.x + weights.y + weights.z + weights.w;
    const bool isAlone = others <= 0.01f;
    weights *= isAlone ? 0 : (1 - weight) / others;
    weights[layer] = isAlone ? 1 : weight;
}

}  // namespace

bool Brush::Load(engine::Texture* brushTex, int brushSize) {
    if (brushTex == nullptr || brushSize < 1) {
        strength_ = {1};
        size = loadedSize_ = 1;
        texture_ = {};
        return false;
    }
    size = brushSize;
    if (brushTex == texture_.get() && size == loadedSize_) return true;
    texture_ = brushTex;
    loadedSize_ = size;

    engine::Texture& preview = preview_.Make("brush", size, size);
    preview.SetWrap(engine::TextureWrap::Clamp);
    preview.SetFilter(engine::TextureFilter::Nearest);
    strength_.clear();
    for (int row = 0; row < size; ++row) {
        for (int column = 0; column < size; ++column) {
            const Vector2 uv = (Vector2(column, row) + Vector2(0.5f, 0)) / static_cast<float>(size);
            strength_.push_back(size > kLargestPlainBrush ? brushTex->GetPixelBilinear(uv.x, uv.y).a
                                                          : 1);
            preview.SetPixel(column, row, {0, 0, 0, strength_.back()});
        }
    }
    preview.Apply();
    if (engine::Renderer* projector = previewProjector.get()) {
        projector->GetTransform().SetLocalScale(
            Vector3(static_cast<float>(size) * kProjectorUnitsPerCell));
        if (engine::Material* material = projector->OwnMaterial())
            material->SetTexture("_ShadowTex", brushTex);
    }
    return true;
}

float Brush::GetStrengthInt(int ix, int iy) const {
    const int last = loadedSize_ - 1;
    return strength_[static_cast<std::size_t>(std::clamp(ix, 0, last) +
                                              std::clamp(iy, 0, last) * loadedSize_)];
}

void Brush::setBrushVisible(bool value) const {
    if (previewProjector) previewProjector->SetEnabled(value);
}

void Brush::Dispose() {
    if (const engine::Renderer* projector = std::exchange(previewProjector, {}).get())
        engine::DestroyNow(&projector->Owner());
    preview_.Reset();
}

// ---- heights ----

void Brush::PaintHeightmap(TerrainData& terrainData, Vector3 worldPostion) const {
    const glm::ivec2 corner = CellOf(worldPostion) - size / 2;
    const glm::ivec2 low = glm::clamp(corner, 0, terrainData.heightmapResolution);
    const glm::ivec2 high = glm::clamp(corner + size, 0, terrainData.heightmapResolution);
    Array2D<float> block(high.y - low.y, high.x - low.x);
    for (int z = low.y; z < high.y; ++z) {
        for (int x = low.x; x < high.x; ++x) {
            block(z - low.y, x - low.x) =
                Apply(terrainData, x, z, GetStrengthInt(x - corner.x, z - corner.y) * strengthen);
        }
    }
    terrainData.SetHeights(low.x, low.y, block);
}

float Brush::Apply(const TerrainData& heights, int x, int z, float strength) const {
    const float height = heights.GetHeight(x, z);
    switch (tool) {
        case LODTerrainTool::PaintHeight:
            return height + strength;
        case LODTerrainTool::SetHeight:
            return MoveTowards(height, targetHeight, strength);
        case LODTerrainTool::SmoothHeight:
            return std::lerp(height, Smoothed(heights, x, z), std::clamp(strength, 0.0f, 1.0f));
        case LODTerrainTool::Slop:
            return Slope(heights, x, z);
        default:
            return height;
    }
}

float Brush::Slope(const TerrainData& heights, int x, int z) const {
    const glm::ivec2 low = glm::clamp(CellOf(worldMinHeightPoint), 0, heights.heightmapResolution);
    const glm::ivec2 high = glm::clamp(CellOf(worldMaxHeightPoint), 0, heights.heightmapResolution);
    const Vector2 delta = high - low;
    const float along =
        low == high ? 0 : glm::dot(Vector2(glm::ivec2(x, z) - low), delta) / glm::dot(delta, delta);
    return std::lerp(heights.GetHeight(low.x, low.y), heights.GetHeight(high.x, high.y),
                     std::clamp(along, 0.0f, 1.0f));
}

// ---- layers ----

void Brush::PaintSplatsmap(const LODTerrain& terrain, Vector3 worldPos,
                           const std::shared_ptr<Splat>& splat, int insertIndex) const {
    LODTerrainData& data = *terrain.terrainData;
    auto& slots = data.splats;
    const auto slot = std::ranges::find_if(
        slots, [&](const auto& each) { return !each || each->key == splat->key; });
    if (slot != slots.end()) *slot = splat;
    if (insertIndex >= 0 && !slots.empty())
        slots[std::min(static_cast<std::size_t>(insertIndex), slots.size() - 1)] = splat;
    const auto layer = static_cast<int>(slot - slots.begin());
    if (slot == slots.end() ||
        layer >= std::min(data.spaltsmapLayers, LODTerrainData::Weights::length()))
        return;

    const glm::ivec3 away(terrain.GetTransform().Position() - worldPos);
    const int middle = size / 2 + data.terrainConfig->tileSize / 2;
    Array2D<LODTerrainData::Weights> weights = data.GetSplatsmap(0, 0, kSplatSide, kSplatSide);
    for (int y = 0; y < kSplatSide; ++y) {
        for (int x = 0; x < kSplatSide; ++x) {
            const int column = away.x + middle - (kSplatSide - 1) + x;
            const int row = away.z + middle - y;
            if (column < 0 || column >= size || row < 0 || row >= size) continue;
            SetWeight(weights(y, x), layer,
                      MoveTowards(weights(y, x)[layer], targetAlpha,
                                  GetStrength(column, row) * strengthen));
        }
    }
    data.SetSplasmap(0, 0, weights);
}

}  // namespace game
