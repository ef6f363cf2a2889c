#pragma once

#include "engine/asset/OwnedAsset.h"
#include "engine/draw/assets/Texture.h"
#include "world/terrain/Array2D.h"

namespace game {

/// The editable heights of a whole scene, one for each world unit. Only authoring has it. Its
/// grids, and the blocks that go in and out, are indexed (z, x).
class TerrainData {
public:
    /// The splat arguments are not used.
    TerrainData(int resolution, int splatmapResolution, int spaltsmapLayers, float maxHeight,
                float defaultTerrainHeight);

    /// Outside the grid, the main scene's default height.
    float GetHeight(int x, int z) const;
    /// Does nothing outside the grid, and does not mark the texture as out of date.
    void SetHeight(int x, int z, float value);
    // The cells of a block that lie outside are treated as above.
    Array2D<float> GetHeights(int xBase, int yBase, int width, int height) const;
    void SetHeights(int xBase, int yBase, const Array2D<float>& heights);
    void SetHeights(int xBase, int yBase, int width, int height, float value);

    bool heightmapDirty() const { return heightmapDirty_; }
    void SetHeightmapDirty(bool isDirty) { heightmapDirty_ = isDirty; }
    /// The heights as greys; made anew while they are dirty.
    engine::Texture* heightmapTex();
    /// Takes the heights from the texture's red channel.
    void SetHeightmapTex(engine::Texture& texture);
    void Release();

    int heightmapResolution;
    float maxTerrainHeight;  // white in the texture
    Array2D<float> heightmap;

private:
    engine::OwnedAsset<engine::Texture> heightmapTex_;
    bool heightmapDirty_ = true;
};

}  // namespace game
