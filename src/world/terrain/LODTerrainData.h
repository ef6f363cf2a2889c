#pragma once

#include <cstdint>
#include <memory>
#include <string_view>
#include <vector>

#include "engine/asset/OwnedAsset.h"
#include "engine/base/Math.h"
#include "engine/draw/assets/Texture.h"
#include "world/terrain/Array2D.h"

namespace game {

class BinaryReader;
class Splat;
struct TerrainConfig;

/// What a terrain tile file holds: the tile's texture layers, its lighting values and the geometry
/// of its patch. Outside play mode it also holds the editable heights and layer weights.
class LODTerrainData {
public:
    /// The weights of up to four layers at one texel.
    using Weights = engine::Vector4;

    static constexpr int kPatchSide = 17;  // vertices
    static constexpr int kHeightmapSide = 32;

    /// With the main scene's configuration, or the default one without a scene.
    LODTerrainData();

    /// Throws `engine::DataError` for a damaged file.
    void Read(std::string_view bytes);
    /// Drops the geometry and the editable grids.
    void Release();

    /// Returns the index of the first empty slot of `splats`.
    int splatsCount() const;
    /// Loads `normalmap0` when the scene is lit in real time, and drops it otherwise.
    void LoadTerrainNormal();

    // Authoring. The grids are indexed (z, x); cells outside read as 0 and are not written.
    bool heightmapDirty() const { return isHeightmapDirty_; }
    void SetHeightmapDirty(bool isDirty) { isHeightmapDirty_ = isDirty; }
    bool splatsmapDirty() const { return isSplatsmapDirty_; }
    engine::Texture* heightmapTex();
    engine::Texture* splatsmapTex();
    float GetHeight(int x, int z) const { return heightmap.ValueOr(z, x, 0); }
    Array2D<float> GetHeights(int xBase, int yBase, int width, int height) const;
    void SetHeights(int xBase, int yBase, const Array2D<float>& heights);
    void SetHeights(int xBase, int yBase, int width, int height, float value);
    Array2D<Weights> GetSplatsmap(int xBase, int yBase, int width, int height) const;
    void SetSplasmap(int xBase, int yBase, const Array2D<Weights>& map);

    std::shared_ptr<TerrainConfig> terrainConfig;
    int heightmapResolution;
    int splatmapResolution;
    int spaltsmapLayers;
    engine::Vector3 size;
    std::vector<std::shared_ptr<Splat>> splats;  // a slot for each layer; null when empty
    int segmentsW = kPatchSide - 1;
    int segmentsH = kPatchSide - 1;
    Array2D<float> heightmap;
    Array2D<Weights> splatsmap;

    // Row by row along z, around the tile's centre. All empty when the file has no geometry.
    std::vector<engine::Vector3> vertices;
    std::vector<engine::Vector3> normals;
    std::vector<engine::Vector4> tangents;
    std::vector<engine::Vector2> uvs;
    std::vector<std::int32_t> triangles;

    engine::Handle<engine::Texture> normalmap0;
    engine::Color specColor{0, 0, 0, 1};
    float intensigy = 1;
    float shininess = 1;
    float ambientIntensity = 1;
    float diffIntensity = 0;
    float glossiness = 1;
    float bumpScale0 = 1;
    float bumpScale1 = 1;

private:
    void ReadSplats(BinaryReader& reader);
    void ReadLighting(BinaryReader& reader);
    void ReadGeometry(BinaryReader& reader);
    void ReadEditableGrids(BinaryReader& reader);
    void MakeSplatTexture();

    engine::OwnedAsset<engine::Texture> heightTexture_;
    engine::OwnedAsset<engine::Texture> splatTexture_;
    bool isHeightmapDirty_ = false;
    bool isSplatsmapDirty_ = false;
};

}  // namespace game
