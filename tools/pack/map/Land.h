#pragma once

#include <filesystem>
#include <glm/ext/quaternion_float.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "map/MapSource.h"
#include "pack/map/SceneryModel.h"
#include "pack/map/TileLayers.h"

namespace game::pack {

constexpr int kTilesPerRegion = 5;  // along each side

// Resource paths of the textures of a map's water.
constexpr char kWaterWaves[] = "ResFile/Textures/Water/waves";
std::string WaterColors(const mapsource::Statement& water);

/// A map source in the client's terms: world space, tiles, and the scene units on them. It does not
/// change after its construction, so all packing jobs share it.
///
/// A `vec2` is a place in the source's plan (x east, y south), a `vec3` one in the world.
class Land {
public:
    /// A model in its place, with a patch of its own in the props' lightmap.
    struct Instance {
        glm::vec3 ToWorld(glm::vec3 local) const;

        const SceneryModel* model;
        glm::vec3 position;
        glm::quat rotation;
        float size;
        bool isCover;
        glm::ivec2 patch{0};  // its lower left texel
    };

    /// What the client shows and hides as one.
    struct Unit {
        int id = 0;
        std::string path;  // of its template
        glm::vec3 position{0};
        glm::quat rotation{1, 0, 0, 0};
        float size = 1;
        float sight = 0;            // it appears when the player is so near
        bool isGroup = false;       // its template is made by the packer
        std::vector<int> children;  // the instances that its template's children show
    };

    struct Tile {
        glm::ivec2 region{0};
        glm::ivec2 inRegion{0};  // from -2 to 2
        glm::ivec2 index{0};     // column and row from the north-west
        glm::vec2 corner{0};     // the north-western one
        std::string path;        // "Scenes/1001/0_0/1_-2"
        bool hasWater = false;
        std::vector<Unit> units;
    };

    /// The models lie below `resources`, the folder that resource paths start from.
    Land(const std::filesystem::path& file, const std::filesystem::path& resources);
    Land(const Land&) = delete;
    Land& operator=(const Land&) = delete;

    const mapsource::MapSource& Map() const { return map_; }
    const mapsource::Ground& Ground() const { return map_.GetGround(); }
    /// "ResFile/Scenes/1001/"
    std::string Folder() const;

    glm::vec3 ToWorld(glm::vec2 at, float height) const;
    glm::vec2 ToPlan(glm::vec3 position) const;
    /// Smooth across triangles and tiles.
    glm::vec3 GroundNormal(glm::vec2 at) const;
    /// The direction towards the sun.
    glm::vec3 ToSun() const;

    glm::ivec2 TileCount() const { return map_.Size() / mapsource::kTileSize + 2; }
    const std::vector<Tile>& Tiles() const { return tiles_; }
    /// What the ground of each tile shows.
    const TileLayers& Layers() const { return layers_; }
    /// Returns the place in `Tiles` of the tile at that point, or of the nearest one.
    int TileIndex(glm::vec2 at) const;
    const std::vector<Instance>& Instances() const { return instances_; }
    int UnitCount() const { return unitCount_; }
    /// The resource paths that the source names: what the client loads as the player gets there.
    std::set<std::string> Requests() const;

    glm::ivec2 PropLightmapSize() const { return propLightmapSize_; }
    /// Returns the scale and the offset that lead into the instance's patch.
    glm::vec4 LightmapPlace(const Instance& instance) const;

private:
    void MakeTiles();
    Unit& AddUnit(glm::vec2 at, Unit unit);
    void AddProp(const mapsource::Prop& prop, const SceneryModel& model);
    void AddEffect(const mapsource::Statement& statement);
    void AssignPatches();

    mapsource::MapSource map_;
    TileLayers layers_;
    std::map<std::string, SceneryModel> models_;  // by resource path
    std::vector<Tile> tiles_;                     // row by row
    std::vector<Instance> instances_;
    int unitCount_ = 0;
    glm::ivec2 propLightmapSize_{0};
};

}  // namespace game::pack
