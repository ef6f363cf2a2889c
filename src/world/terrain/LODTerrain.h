#pragma once

#include <cstdint>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/asset/OwnedAsset.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/assets/RenderTexture.h"
#include "engine/scene/Component.h"
#include "world/scene/GameQuality.h"

namespace game {

class LODTerrainData;
class TerrainData;
struct TerrainConfig;

/// The ground of one tile. In play mode its geometry comes ready-made from the tile's file, and the
/// work of showing it is spread over its first six frames. Normals and tangents are computed only
/// for authoring.
class LODTerrain final : public engine::Component {
public:
    static constexpr int fullSegments = 16;
    static constexpr int TriCount_Lod_0 = fullSegments * fullSegments * 6;  // indices

    /// Makes the terrain's scene object, below the map's root.
    static LODTerrain& CreateTerrainGameObject(std::shared_ptr<LODTerrainData> terrainData);

    void OnFrame() override;
    void OnBecameVisible() override { mbVisible = true; }
    void OnBecameInvisible() override { mbVisible = false; }
    void OnDestroyed() override { Destroy(); }
    /// Completes it inside the call.
    void ShowNow();
    /// Releases the geometry, the materials and the bake.
    void Destroy();

    // ---- geometry ----

    /// Builds all of it from the scene's heightmap, and the material.
    void Init();
    void BuildGeometry();
    void BuildTriangles();
    void BuildUVs();
    void BuildNormals();
    /// Only for the vertices within `range` of `center`; all of them when `range` is not above 0.
    void BuildNormals(engine::Vector3 center, float range);
    /// After `BuildNormals`.
    void BuildTangents();
    bool InRange(int ind, float range) const;

    // The normals of the vertices that tiles share, by world position. The first tile decides.
    static void ClearSideNormals();
    static bool HasSideNormal(float x, float z);
    static void AddSideNormal(float x, float z, engine::Vector3 normal);
    static engine::Vector3 GetSideNormal(float x, float z);

    // Authoring: write the patch back into the scene's heightmap.
    void CopyTo(TerrainData& target);
    void Geometry2TerrainData();

    // ---- level of detail ----

    void UpdateLOD();
    /// True when a direct neighbour has changed its level since the last call.
    bool LodDirty();
    void UpdateLodMesh();
    /// Returns the flags of the sides that need no stitching; see `TerrainIndexGenerator`.
    int GetEdgeMask() const;

    // ---- materials (LODTerrain.Materials.cpp) ----

    void BuildMaterial();
    void ResetTerrainNormal();
    void WithoutShadow();
    void ReceiveShadow();
    /// Draws the blended layers into one texture, and shows that in their place.
    void Bake(GameQuality quality, int rtSize);
    /// False for a bake that was only begun.
    bool IsBaked() const { return static_cast<bool>(bakeMat); }
    void CancelBake();

    std::shared_ptr<LODTerrainData> terrainData;
    std::shared_ptr<TerrainConfig> terrainConfig;
    engine::Handle<engine::MeshRenderer> terrainRenderer;
    std::string splatsMapPath;  // of the control texture, in play mode
    bool hasWater = false;
    bool mbVisible = false;
    engine::Vector4 lightmapTilingOffset{0};

    // The neighbours: left is towards -x, top towards +z.
    engine::Handle<LODTerrain> left, right, top, bot;
    engine::Handle<LODTerrain> top_left, top_right, bot_left, bot_right;
    bool enableLOD = false;       // in play it follows the quality, and is on at the lowest
    bool FocusUpdateLod = false;  // rebuilds the level's mesh in every frame
    int lodLevel = 0;             // the tile sets it; 0 is the finest

    engine::OwnedAsset<engine::Mesh> mesh;  // the full patch
    // What the painting tools edit and the levels of detail are taken from.
    std::vector<engine::Vector3> vertices;
    std::vector<engine::Vector3> normals;
    std::vector<engine::Vector4> tangents;
    std::vector<engine::Vector2> uvs;
    std::vector<std::uint32_t> triangles;

    engine::OwnedAsset<engine::Material> matrial;  // blends the layers
    engine::Handle<engine::Texture> splatsmapTex;
    engine::OwnedAsset<engine::Material> bakeMat;
    engine::OwnedAsset<engine::RenderTexture> bakeRT;
    GameQuality gameQuality = GameQuality::MIDDLE;  // of the last bake

private:
    /// One frame's part of a new terrain's completion.
    void Complete();
    /// Copies the arrays into `mesh`.
    void ApplyMesh();
    void UpdateKeywords();
    void UpdateGloss();
    void ShowFullMesh();
    /// At the low quality far tiles are coarser. Below the high one, the tiles in sight are baked:
    /// one texture lookup in place of five. The scene cancels the bakes when the quality changes.
    void FollowQuality();
    /// False when it cannot be baked.
    bool StartBake(GameQuality quality, int rtSize);
    /// Draws the next part. After the last one the bake is shown.
    void ContinueBake();
    void ShowBake();
    void SetShadowed(bool isShadowed);

    static inline std::map<std::string, engine::Vector3> sideNormals_;
    static inline int lastBakeFrame_ = -1;  // one part of one tile is baked in a frame

    int tick_ = 0;  // frames since its making, up to the one that shows it
    bool isAtLowQuality_ = false;
    int bakedParts_ = 0;
    engine::OwnedAsset<engine::Mesh> lodMesh_;
    int meshLevel_ = -1;           // of `lodMesh_`
    int neighbourLevels_[4] = {};  // left, right, top and bottom, when last compared
    engine::Vector3 rangeCenter_{0};
    std::vector<float> faceWeights_;
};

}  // namespace game
