#pragma once

#include <memory>
#include <vector>

#include "engine/asset/OwnedAsset.h"
#include "engine/base/Math.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/assets/Texture.h"

namespace game {

class LODTerrain;
class Splat;
class TerrainData;

enum class LODTerrainTool {
    None = -1,
    PaintHeight = 0,
    SetHeight = 1,
    SmoothHeight = 2,
    PaintTexture = 3,
    CleanTexture = 4,
    PlaceTree = 5,
    TerrainSettings = 6,
    TerrainToolCount = 7,
    Slop = 8
};

/// Paints a scene's heights and a tile's layer weights, with the alpha of a texture as its shape.
class Brush {
public:
    /// Without a texture it returns false, and is one cell of full strength. One of up to three
    /// cells has full strength everywhere.
    bool Load(engine::Texture* brushTex, int brushSize);
    // Both clamp the cell. The second counts the rows from the top.
    float GetStrengthInt(int ix, int iy) const;
    float GetStrength(int ix, int iy) const { return GetStrengthInt(ix, size - iy); }

    /// One stroke of `tool`.
    void PaintHeightmap(TerrainData& terrainData, engine::Vector3 worldPostion) const;
    /// One stroke of the splat, which takes the tile's first free layer unless it has one; without
    /// a free one nothing is painted. From 0 on, `insertIndex` is a slot that gets the splat as
    /// well.
    void PaintSplatsmap(const LODTerrain& terrain, engine::Vector3 worldPos,
                        const std::shared_ptr<Splat>& splat, int insertIndex) const;

    void setBrushVisible(bool value) const;
    /// Destroys the projector and the preview.
    void Dispose();
    /// Black, with the strengths as its alpha. Null before a texture was loaded.
    engine::Texture* Preview() const { return preview_.get(); }

    int size = 32;  // cells
    float strengthen = 1;
    LODTerrainTool tool = LODTerrainTool::PaintHeight;
    float targetHeight = 0;
    float targetAlpha = 1;
    engine::Vector3 worldMaxHeightPoint{0}, worldMinHeightPoint{0};  // the ends of a slope
    /// An editor's flat square that shows the brush; `Load` gives it its size and "_ShadowTex".
    engine::Handle<engine::Renderer> previewProjector;

private:
    float Apply(const TerrainData& heights, int x, int z, float strength) const;
    float Slope(const TerrainData& heights, int x, int z) const;

    std::vector<float> strength_{1};  // row by row
    int loadedSize_ = 1;
    engine::Handle<engine::Texture> texture_;
    engine::OwnedAsset<engine::Texture> preview_;
};

}  // namespace game
