#pragma once

#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/asset/OwnedAsset.h"
#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/Mesh.h"
#include "world/terrain/Array2D.h"
#include "world/units/LightmapPrototype.h"

namespace engine {
class SceneObject;
}

namespace game {

class Asset;
class BinaryReader;
class GameObjectUnit;
class GameScene;
class LODTerrain;
class Region;
class TileWalkableData;
class Water;
struct TerrainConfig;
struct WaterData;

/// One square of a region, with the units that stand on it, its water and its terrain. Terrain and
/// water are made when it first becomes visible, and are only switched off and on after that.
class Tile final : public engine::Object {
public:
    /// The region must belong to a scene.
    explicit Tile(Region& owner);
    ~Tile() override;

    /// An empty tile, for a slot that no record fills.
    static std::unique_ptr<Tile> Create(Region& region, int tileX, int tileY);
    /// Throws `engine::DataError` for a damaged record.
    void Read(BinaryReader& reader);

    // A tile holds one unit for each id.
    void AddUnit(GameObjectUnit& unit);
    void RemoveUnit(const GameObjectUnit& unit);
    GameObjectUnit* FindUnit(int createID) const;
    bool ContainUnit(const GameObjectUnit& unit) const;
    int unitCount() const { return static_cast<int>(units.size()); }

    void UpdateViewRange();
    /// Offers the scene those units that are near the eye, a few in each call.
    void Update(engine::Vector3 eyePos);

    void Visible();
    void OnTerrainLoadCompate(Asset& asset);
    void Invisible();
    void Destroy();
    void RemoveWater();

    // Level of detail.
    void CheckNeighborTile();
    void CheckNeighborTerrain();
    void UpdateTerrainLOD();

    // From `heights`, which only `ComputeHeights` fills; without it the scene's default height.
    float SampleHeight(engine::Vector3 worldPosition, float curHeight = 0) const;
    float SampleHeightInterpolation(engine::Vector3 worldPosition) const;

    // Authoring, in Tile.Authoring.cpp.

    /// The binding that the tile's terrain object has now.
    const LightmapPrototype& lightmapPrototype();
    /// Fills `heights` and `grids` by ray casts. The blocked cells that `selectObject` stands on
    /// are appended to its own.
    void ComputeHeights(int resolution, int mask, int occlusionMask, GameObjectUnit* selectObject);
    /// Shows the blocked cells of `grids`.
    void DrawGridData();

    std::string key;   // "regionX_regionY_tileX_tileY"
    std::string path;  // what the paths of its assets begin with
    int tileX = 0;     // 0 in the middle of the region
    int tileY = 0;
    engine::Vector3 position{0};  // the centre
    engine::Bounds bounds;
    Region* region;  // the owner; null after `Destroy`
    engine::Handle<GameScene> scene;

    float viewDistance = 0;  // from the eye: horizontal, squared
    float far = 0;           // within it the tile becomes active
    bool visible = false;
    int tick = 0;
    int maxComputeCount = 5;  // units examined in one update

    std::vector<engine::Handle<GameObjectUnit>> units;
    engine::Handle<LODTerrain> terrain;
    engine::Handle<Water> water;
    std::shared_ptr<WaterData> waterData;
    std::unique_ptr<TileWalkableData> mTileWalkableData;
    engine::Handle<Tile> left, right, top, bot, top_left, top_right, bot_left, bot_right;

    Array2D<float> heights;
    Array2D<int> grids;  // 1 is blocked
    engine::Handle<engine::SceneObject> gridDataGO;

private:
    void Place(int x, int y, float halfHeight);
    void SkipGrids(BinaryReader& reader) const;
    void ReadUnits(BinaryReader& reader);
    /// Whether the scene has lightmaps and none for this tile, which marks it as bare.
    bool IsLeftOutOfLightmaps() const;
    void RequestTerrain();
    /// The position in cells of `heights`, from the tile's corner.
    engine::Vector2 InCells(engine::Vector3 worldPosition) const;
    /// False when the budget ran out before the end of the list.
    bool OfferUnits(engine::Vector3 eyePos);

    std::shared_ptr<TerrainConfig> config_;
    LightmapPrototype lightmap_;
    std::size_t nextUnit_ = 0;  // where `OfferUnits` goes on
    engine::OwnedAsset<engine::Mesh> gridDataMesh_;
    engine::OwnedAsset<engine::Material> gridDataMat_;
};

}  // namespace game
