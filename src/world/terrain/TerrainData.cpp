/*
 * Holds a square grid of heights and converts it to and from a grey texture. Block reads and
 * writes go through the single-cell methods, so both share one border rule: reads outside give a
 * default height, and writes there are dropped. Block writes and texture imports mark the grid as
 * changed, which makes `heightmapTex` draw it anew.
 */
#include "world/terrain/TerrainData.h"

#include "world/scene/GameScene.h"

namespace game {

TerrainData::TerrainData(int resolution, int, int, float maxHeight, float defaultTerrainHeight)
    : heightmapResolution(resolution),
      maxTerrainHeight(maxHeight),
      heightmap(resolution, resolution, defaultTerrainHeight) {}

float TerrainData::GetHeight(int x, int z) const {
    if (heightmap.Contains(z, x)) return heightmap(z, x);
    // A block reaching over the border therefore continues at the scene's default level instead of
    // dropping to 0, unless there is no scene.
    return GameScene::mainScene ? GameScene::mainScene->terrainConfig()->defaultTerrainHeight : 0;
}

void TerrainData::SetHeight(int x, int z, float value) {
    if (heightmap.Contains(z, x)) heightmap(z, x) = value;
}

Array2D<float> TerrainData::GetHeights(int xBase, int yBase, int width, int height) const {
    Array2D<float> block(height, width);
    for (int z = 0; z < height; ++z) {
        for (int x = 0; x < width; ++x) block(z, x) = GetHeight(xBase + x, yBase + z);
    }
    return block;
}

void TerrainData::SetHeights(int xBase, int yBase, const Array2D<float>& heights) {
    // `Width` is the extent of the first index, which is z here, and `Height` that of x.
    for (int z = 0; z < heights.Width(); ++z) {
        for (int x = 0; x < heights.Height(); ++x) SetHeight(xBase + x, yBase + z, heights(z, x));
    }
    heightmapDirty_ = true;
}

void TerrainData::SetHeights(int xBase, int yBase, int width, int height, float value) {
    SetHeights(xBase, yBase, Array2D<float>(height, width, value));
}

engine::Texture* TerrainData::heightmapTex() {
    if (!heightmapDirty_) return heightmapTex_.get();
    engine::Texture& texture =
        heightmapTex_.Make("heightmap", heightmap.Width(), heightmap.Height());
    texture.SetWrap(engine::TextureWrap::Clamp);
    for (int a = 0; a < heightmap.Width(); ++a) {
        for (int b = 0; b < heightmap.Height(); ++b) {
            const float grey = heightmap(a, b) / maxTerrainHeight;
            texture.SetPixel(a, b, {grey, grey, grey, 1});
        }
    }
    texture.Apply();
    return &texture;
}

void TerrainData::SetHeightmapTex(engine::Texture& texture) {
    for (int a = 0; a < heightmap.Width(); ++a) {
        for (int b = 0; b < heightmap.Height(); ++b) {
            // Reverses the scaling in `heightmapTex`: with a maximum of 200, a red value of 0.25
            // gives a height of 50.
            heightmap(a, b) = maxTerrainHeight * texture.GetPixel(a, b).r;
        }
    }
    heightmapDirty_ = true;
}

void TerrainData::Release() {
    heightmap = {};
    heightmapTex_.Reset();
    heightmapDirty_ = false;
}

}  // namespace game
