/*
 * Turns a map source into tiles, placed models and the units that stand on the tiles. The
 * constructor works in a fixed order: it declares input files, lays out the tiles, puts the props
 * and then the effects on them, and at last shares out the lightmap among the finished instances.
 * Units refer to instances by index, and instances to models by pointer.
 */
#include "pack/map/Land.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>

#include "pack/Inputs.h"

namespace game::pack {

using mapsource::kTileSize;
using mapsource::kVertexStep;

namespace {

// How far from the player things are still seen. Scenery lasts until the fog has swallowed it.
constexpr float kCoverSight = 23;
constexpr float kCoverSightPerHeight = 12;
constexpr float kEffectSight = 46;
constexpr int kCoverGroupSize = 16;  // units; other scenery is grouped by tiles
constexpr int kPropLightmapWidth = 512;
constexpr glm::vec3 kUp(0, 1, 0);

glm::quat Yaw(float degrees) { return glm::angleAxis(glm::radians(degrees), kUp); }

float FogEnd(const mapsource::MapSource& map) { return map.Require("fog").Number(2); }

}  // namespace

glm::vec3 Land::Instance::ToWorld(glm::vec3 local) const {
    return position + rotation * (local * size);
}

// `layers_` is built from `map_`, also through TileCount, so `map_` must stay declared before it.
Land::Land(const std::filesystem::path& file, const std::filesystem::path& resources)
    : map_(mapsource::MapSource::Load(file)), layers_(map_, TileCount()) {
    for (const mapsource::Statement& statement : map_.Statements()) {
        if (statement.verb == "use") {
            DeclareInput(statement.file.parent_path() / statement.Word(0));
        } else if (statement.verb == "model") {
            const std::filesystem::path model = resources / (statement.Word(0) + ".glb");
            DeclareInput(model);
            if (!std::filesystem::exists(model)) statement.Fail("there is no " + model.string());
        }
    }
    MakeTiles();
    for (const mapsource::Prop& prop : map_.PlaceProps()) {
        const std::string& path = prop.model->path;
        auto model = models_.find(path);
        if (model == models_.end()) {
            // Loaded at its first prop. A `std::map` does not move its elements, so the pointers
            // that instances keep to them stay valid.
            model = models_.try_emplace(path, resources / (path + ".glb"), path).first;
        }
        AddProp(prop, model->second);
    }
    for (const mapsource::Statement& statement : map_.Statements()) {
        if (statement.verb == "effect") AddEffect(statement);
    }
    AssignPatches();
}

std::string WaterColors(const mapsource::Statement& water) {
    return water.Has("colors") ? water.options.at("colors") : "ResFile/Textures/Water/colors";
}

std::set<std::string> Land::Requests() const {
    std::set<std::string> paths;
    for (const mapsource::Ground::Layer& layer : Ground().Layers()) paths.insert(layer.texture);
    for (const Tile& tile : tiles_) {
        if (tile.hasWater) paths.insert({WaterColors(map_.Require("water")), kWaterWaves});
        for (const Unit& unit : tile.units) {
            if (!unit.isGroup) paths.insert(unit.path);
        }
    }
    return paths;
}

std::string Land::Folder() const { return fmt::format("ResFile/Scenes/{}/", map_.Scene()); }

glm::vec3 Land::ToWorld(glm::vec2 at, float height) const {
    // A whole-number half, the same as in ToPlan, which undoes this. In a map of 100 by 80 the
    // place (60, 30) becomes x = 10, z = 10.
    const glm::vec2 middle = map_.Size() / 2;
    return {at.x - middle.x, height, middle.y - at.y};
}

glm::vec2 Land::ToPlan(glm::vec3 position) const {
    return glm::vec2(map_.Size() / 2) + glm::vec2(position.x, -position.z);
}

glm::vec3 Land::GroundNormal(glm::vec2 at) const {
    const auto fall = [&](glm::vec2 offset) {
        return Ground().Height(at - offset) - Ground().Height(at + offset);
    };
    // The two heights lie 2 units apart, hence y = 2. Ground that rises by 1 per unit to the east
    // gives x = -2, a normal that leans west. North is -y in the plan but +z in the world, hence
    // (0, -1).
    return glm::normalize(glm::vec3(fall({1, 0}), 2, fall({0, -1})));
}

glm::vec3 Land::ToSun() const {
    const glm::vec2 from = glm::radians(map_.Require("sun").Pair("from", {235, 45}));
    // A compass bearing and a height above the horizon: 235 and 45 degrees give about (-0.58,
    // 0.71, -0.41), in the south-west.
    return {std::sin(from.x) * std::cos(from.y), std::sin(from.y),
            std::cos(from.x) * std::cos(from.y)};
}

glm::vec4 Land::LightmapPlace(const Instance& instance) const {
    // From the middle of its first texel to that of its last.
    const glm::vec2 size = propLightmapSize_;
    // Texel middles keep smoothed reads from mixing in the neighbouring patch. A side of 16 at x =
    // 32 spans 32.5 to 47.5.
    return {static_cast<float>(instance.model->lightmapSide - 1) / size,
            (glm::vec2(instance.patch) + 0.5f) / size};
}

void Land::MakeTiles() {
    const glm::ivec2 count = TileCount();
    for (int row = 0; row < count.y; ++row) {
        for (int column = 0; column < count.x; ++column) {
            Tile& tile = tiles_.emplace_back();
            tile.index = {column, row};
            // TileCount adds two, for a rim one tile wide round the map, so the first tile starts
            // at -kTileSize.
            tile.corner = (tile.index - 1) * kTileSize;
            const glm::ivec2 fromMiddle(column - count.x / 2, count.y / 2 - row);
            // Rounding puts 3 tiles from the middle into region 1 at -2, and 2 tiles into region 0
            // at 2. An odd kTilesPerRegion leaves no halves to round.
            tile.region = glm::round(glm::vec2(fromMiddle) / float{kTilesPerRegion});
            tile.inRegion = fromMiddle - tile.region * kTilesPerRegion;
            tile.path = fmt::format("Scenes/{}/{}_{}/{}_{}", map_.Scene(), tile.region.x,
                                    tile.region.y, tile.inRegion.x, tile.inRegion.y);
            // Includes the far edge, so water on a shared edge marks both tiles.
            for (int y = 0; y <= kTileSize; y += kVertexStep) {
                for (int x = 0; x <= kTileSize; x += kVertexStep) {
                    tile.hasWater |= Ground().WaterDepth(tile.corner + glm::vec2(x, y)) > 0;
                }
            }
        }
    }
}

int Land::TileIndex(glm::vec2 at) const {
    const glm::ivec2 index =
        glm::clamp(glm::ivec2(at / float{kTileSize} + 1.0f), glm::ivec2(0), TileCount() - 1);
    return index.y * TileCount().x + index.x;
}

Land::Unit& Land::AddUnit(glm::vec2 at, Unit unit) {
    unit.id = ++unitCount_;
    return tiles_[TileIndex(at)].units.emplace_back(std::move(unit));
}

void Land::AddProp(const mapsource::Prop& prop, const SceneryModel& model) {
    const bool isCover = prop.model->isCover;
    // Exactly equal heights mean that the cover stands on the ground itself; at another height it
    // stays upright.
    const bool followsSlope = isCover && prop.height == Ground().Height(prop.at);
    const glm::quat tilt(kUp, followsSlope ? GroundNormal(prop.at) : kUp);
    const int index = static_cast<int>(instances_.size());
    const Instance& instance = instances_.emplace_back(Instance{
        &model, ToWorld(prop.at, prop.height), tilt * Yaw(prop.turnDegrees), prop.size, isCover});

    // A group's template has meshes only, so what shines stays a unit of its own.
    if (prop.isSingle || !model.lights.empty()) {
        // Sight counts from the unit's position, so the radius is added for the side nearest to
        // the player.
        AddUnit(prop.at, {0,
                          prop.model->path,
                          instance.position,
                          instance.rotation,
                          prop.size,
                          FogEnd(map_) + model.radius * prop.size,
                          false,
                          {index}});
        return;
    }
    const float side = isCover ? kCoverGroupSize : kTileSize;
    // For cover at (37, 5) this is (40, 8), the middle of its 16-unit square. It, not the prop,
    // decides on the tile, so that the square's cover stays together.
    const glm::vec2 middle = (glm::floor(prop.at / side) + 0.5f) * side;
    Tile& tile = tiles_[TileIndex(middle)];
    const glm::ivec2 quarter((middle - tile.corner) / side);
    const std::string path =
        isCover ? fmt::format("ResFile/{}Cover{}{}", tile.path, quarter.x, quarter.y)
                : fmt::format("ResFile/{}Props", tile.path);
    auto group = std::ranges::find(tile.units, path, &Unit::path);
    if (group == tile.units.end()) {
        AddUnit(middle, {0, path, ToWorld(middle, 0), {1, 0, 0, 0}, 1, 0, true, {}});
        // Adding may have moved the tile's units in memory, so the old iterator must not be used.
        group = tile.units.end() - 1;
    }
    const float sight = isCover ? kCoverSight + kCoverSightPerHeight * model.top : FogEnd(map_);
    // Distance is measured to the middle, so a prop 5 units off it needs 5 more. The largest need
    // among the children wins.
    group->sight = std::max(group->sight, sight + glm::distance(prop.at, middle));
    group->children.push_back(index);
}

void Land::AddEffect(const mapsource::Statement& statement) {
    // Places follow the path in pairs of words. The 2 makes a statement without a place still call
    // Point(1) instead of adding nothing.
    for (std::size_t i = 1; i < std::max<std::size_t>(statement.words.size(), 2); i += 2) {
        const glm::vec2 at = statement.Point(i);
        AddUnit(at, {0,
                     statement.Word(0),
                     ToWorld(at, HeightOf(statement, Ground(), at)),
                     Yaw(statement.Option("turn", 180)),
                     statement.Option("size", 1),
                     kEffectSight,
                     false,
                     {}});
    }
}

// Large patches first, so that each lies on a multiple of its size and its mipmaps are its own.
void Land::AssignPatches() {
    std::vector<Instance*> bySize;
    for (Instance& instance : instances_) bySize.push_back(&instance);
    std::ranges::stable_sort(bySize, std::greater(),
                             [](const Instance* each) { return each->model->lightmapSide; });
    glm::ivec2 next(0);
    int top = 0;
    for (Instance* instance : bySize) {
        const int side = instance->model->lightmapSide;
        // Sides of 256, 256 and 128 land at (0, 0), (256, 0) and (0, 256). A side must not exceed
        // the width.
        if (next.x + side > kPropLightmapWidth) next = {0, top};
        instance->patch = next;
        top = std::max(top, next.y + side);
        next.x += side;
    }
    // The next multiple of 8 above `top`: 384 becomes 392, and a map without props still gets 8
    // rows.
    propLightmapSize_ = {kPropLightmapWidth, (top / 8 + 1) * 8};
}

}  // namespace game::pack
