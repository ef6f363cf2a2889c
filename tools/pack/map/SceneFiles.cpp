/*
 * Writes the scene file, the region files and the JSON templates for grouped units and the camera.
 * SceneFile streams what holds for the whole map, including its light and grids, while RegionFile
 * goes down from a region to its tiles and their units. The binary fields carry no names, so their
 * order and types are the format. The templates are JSON instead, but GroupTemplate must list a
 * unit's children in the same order in which AddUnit numbers them.
 */
#include <algorithm>
#include <cmath>
#include <glm/gtc/quaternion.hpp>
#include <nlohmann/json.hpp>
#include <vector>

#include "pack/Contents.h"
#include "pack/map/LightBaker.h"
#include "pack/map/MapFiles.h"
#include "pack/map/Stream.h"

namespace game::pack {

using mapsource::kCellsPerUnit;
using mapsource::kTileSize;
using mapsource::Statement;

namespace {

/// What announces the optional sections of scene and region files.
enum Tag : int {
    kPathGrid = 10005,
    kWater = 10011,
    kRegionOfScene = 10013,
    kWaterAlpha = 10015,
    kWaterGlint = 10017,
    kGroundGloss = 10019,
    kCameraRotation = 10031,
    kFog = 10032,
    kRealtimeLight = 10053,
    kCentre = 40001,
    kWalkGrid = 55555,
    kAmbient = 660001,
};

// The client shows a unit within kCullingBase + kCullingStep * its culling factor.
constexpr float kCullingBase = 20.5f;
constexpr float kCullingStep = 0.7f;
constexpr float kTileSight = 75;

constexpr float kShininess = 0.2f;  // of wet ground: 1 is a mirror, 0 is dull

constexpr int kLinearFog = 1;
constexpr int kTrilightAmbient = 1;
// They add up: 3 is a blocked cell, 2 a free one beside a blocked one.
constexpr int kBlocked = 1, kNearBlocked = 2;  // bits of a grid cell
constexpr float kOpenSky = 1e8f;               // the headroom of a cell

void AddLighting(Stream& out, const Land& land) {
    const Statement& fog = land.Map().Require("fog");
    out.Add(kFog, true, kLinearFog, fog.Color(0), 0.0f, fog.Number(1), fog.Number(2));

    // The scenery has its lightmaps; this light is for the figures.
    const Statement& figures = land.Map().Require("figures");
    // Light from below has 70% of the figures' colour, so a channel of 0.5 becomes 0.35 there.
    const glm::vec4 side(figures.Color(0), 1), below(figures.Color(0) * 0.7f, 1);
    out.Add(kAmbient, kTrilightAmbient, side, side, side, below, figures.Option("strength", 1));

    const Statement& sun = land.Map().Require("sun");
    // The light looks away from the sun, hence the minus. Its strength comes from the figures'
    // statement, since the sun's own share in the scenery is baked into the lightmaps.
    out.Add(glm::vec4(sun.Color(0), 1), glm::quatLookAtLH(-land.ToSun(), glm::vec3(0, 1, 0)),
            figures.Option("strength", 1));
    out.Add(0.7f, 0.1f, 4.0f, 1.0f);  // shadows: strength, bias, softness and its fade

    // This section comes last, so a map without water can simply end here.
    if (!land.Ground().WaterLevel()) return;
    // It glints where the camera, which looks north, can see it.
    out.Add(kWaterGlint, 160.0f, land.Map().Require("water").Option("glint", 0.45f),
            glm::vec4(-0.35f, 0.5f, 0.8f, 0));
}

/// One cell for each unit, column by column from the south-west.
void AddGrids(Stream& out, const Land& land) {
    const mapsource::MapSource& map = land.Map();
    const glm::ivec2 size = map.Size();
    // Judges a whole unit by the one cell at its middle, so an obstacle that misses that cell does
    // not block the unit.
    const auto isFree = [&](int x, int y) {
        return map.IsWalkable(x * kCellsPerUnit + kCellsPerUnit / 2,
                              y * kCellsPerUnit + kCellsPerUnit / 2);
    };
    std::vector<int> markers;
    std::vector<float> floors;
    for (int x = 0; x < size.x; ++x) {
        // Map rows run southwards, so counting y down writes a column from south to north.
        for (int y = size.y - 1; y >= 0; --y) {
            int marker = isFree(x, y) ? 0 : kBlocked;
            // Looks at the 3 by 3 block around the cell. i = 4 is the cell itself, so a blocked
            // one gets both bits. At the map's edge the block reaches one unit outside, and
            // IsWalkable is asked about coordinates beyond the map.
            for (int i = 0; i < 9; ++i) {
                if (!isFree(x + i % 3 - 1, y + i / 3 - 1)) marker |= kNearBlocked;
            }
            markers.push_back(marker);
            floors.push_back(map.FloorHeight(glm::vec2(x, y) + 0.5f));
        }
    }
    // Both grids share the markers, and the floors were filled in the same loop, so one index
    // means the same cell in all the lists.
    out.Add(kPathGrid, size, markers);
    out.Add(kWalkGrid, size, 1, markers, floors, std::vector<float>(floors.size(), kOpenSky));
}

void AddUnit(Stream& out, const Land& land, const Land::Unit& unit) {
    out.Add("GameObject", unit.id, unit.path, 0);  // no dependencies
    out.Add(static_cast<int>(unit.children.size()));
    // The number is the child's place in this unit, not its index among the land's instances.
    // GroupTemplate walks the same list, which keeps each patch of the lightmap with its model.
    for (int child = 0; const int instance : unit.children) {
        out.Add(child++, kPropLightmap, land.LightmapPlace(land.Instances()[instance]));
    }
    out.Add(0.0f, unit.position, unit.rotation, glm::vec3(unit.size));
    // Solves the client's formula for the factor: a sight of 34.5 gives (34.5 - 20.5) / 0.7 = 20.
    // Anything below 1 is raised to 1, so the shortest sight that can be written is 21.2.
    out.Add(std::max((unit.sight - kCullingBase) / kCullingStep, 1.0f));
    out.Add(kCentre, unit.position, 0.0f, 0.0f);
}

// Needs a land with a water level, which is dereferenced unchecked; AddTile calls this only for
// tiles that have water.
void AddWater(Stream& out, const Land& land, const Land::Tile& tile) {
    const Statement& water = land.Map().Require("water");
    out.Add(kWater, 1, 0, *land.Ground().WaterLevel());
    out.Add(glm::vec4(9, 6, -7, -11), 0.03f);  // the waves' speed and scale
    out.Add(glm::vec4(water.Color("horizon", {0.7f, 0.84f, 0.92f}), 1), VisibleDepth(land), 0.0f);
    out.Add(kWaterAlpha, water.Option("alpha", 1));
    out.Add("ResFile/" + tile.path + "Depth", WaterColors(water), kWaterWaves);
}

void AddTile(Stream& out, const Land& land, const Land::Tile& tile) {
    out.Add("Tile", tile.inRegion, glm::vec3(0), false);  // without a height grid of its own
    out.Add(static_cast<int>(tile.units.size()));
    for (const Land::Unit& unit : tile.units) AddUnit(out, land, unit);
    if (tile.hasWater) {
        AddWater(out, land, tile);
    } else {
        // A dry tile still writes the tag, with a count of 0, so the section is there either way.
        out.Add(kWater, 0);
    }
    // All tiles share one ground image, so each gets a scale and an offset into it. With 4 by 4
    // tiles, the tile (1, 2) has the scale 0.25 and the offset (0.25, 0.5). The count is a float
    // vector because whole numbers would divide to 0.
    const glm::vec2 count = land.TileCount();
    out.Add(true, kGroundLightmap, 1.0f / count, glm::vec2(tile.index) / count);
}

/// Keeps the templates short.
double Rounded(float value) { return std::round(value * 1e4) / 1e4; }

}  // namespace

std::string SceneFile(const Land& land) {
    const mapsource::MapSource& map = land.Map();
    // front() is undefined on an empty list, so a map without layers first meets this demand for
    // the statement it lacks.
    if (land.Ground().Layers().empty()) map.Require("layer");
    const mapsource::Ground::Layer& base = land.Ground().Layers().front();
    Stream out;
    out.Add(map.Scene(), kTilesPerRegion * kTileSize, kTileSize);
    // The default is the ground's height at the middle of the map.
    out.Add(land.Ground().Height(map.Size() / 2), 200.0f);  // the default and the greatest height
    out.Add(glm::vec3(0), 0.0f, kCameraRotation, glm::vec3(30, 0, 0));  // the map's table wins
    AddLighting(out, land);
    out.Add(std::vector<float>(12));  // unused
    out.Add(kGroundGloss, kShininess, map.Require("sun").Option("gloss", 0.1f));
    out.Add(kRealtimeLight, map.Require("sun").Option("realtime", 0) != 0);
    out.Add(base.texture, glm::vec4(base.repeat, base.repeat, 0, 0));
    out.Add(land.UnitCount(), kTileSight, kCullingStep, kCullingBase);
    // The names follow the order of the Lightmap enum, ground as 0 and props as 1. A new lightmap
    // needs its name here in the same place.
    out.Add(kLightmapCount, "ground", "props");
    AddGrids(out, land);
    return out.Bytes();
}

// Goes through all tiles and keep those of the region, in the land's order. A region without tiles
// gives just the header.
std::string RegionFile(const Land& land, glm::ivec2 region) {
    Stream out;
    out.Add(kRegionOfScene, land.Map().Scene(), region, kLightmapCount);
    for (const Land::Tile& tile : land.Tiles()) {
        if (tile.region == region) AddTile(out, land, tile);
    }
    return out.Bytes();
}

BundleEntry GroupTemplate(const Land& land, const Land::Unit& unit) {
    BundleEntry entry{"template", {}};
    nlohmann::json children = nlohmann::json::array();
    for (const int index : unit.children) {
        const Land::Instance& instance = land.Instances()[index];
        // Only the unit's position is taken out. The child's rotation and size stay those of the
        // world, which fits as long as the unit itself is neither turned nor scaled.
        const glm::vec3 at = instance.position - unit.position;
        const glm::quat turn = instance.rotation;
        const double size = Rounded(instance.size);
        children.push_back(
            {{"name", instance.model->name},
             {"position", {Rounded(at.x), Rounded(at.y), Rounded(at.z)}},
             {"rotation", {Rounded(turn.x), Rounded(turn.y), Rounded(turn.z), Rounded(turn.w)}},
             {"scale", {size, size, size}},
             {"components", instance.model->components}});
        AddAssets(instance.model->components, entry.references);
    }
    entry.bytes = nlohmann::json{{"children", children}}.dump();
    return entry;
}

// Components appear only for statements that the map has; a map with none of them yields an empty
// list.
std::string CameraTemplate(const Land& land) {
    const auto color = [](const Statement& statement, float alpha) {
        const glm::vec3 rgb = statement.Color(0);
        return nlohmann::json{Rounded(rgb.r), Rounded(rgb.g), Rounded(rgb.b), Rounded(alpha)};
    };
    const auto shader = [](const char* name) { return nlohmann::json{{"$shader", name}}; };
    const mapsource::MapSource& map = land.Map();
    nlohmann::json components = nlohmann::json::array();

    nlohmann::json player = {{"class", "MiscEffect"}};
    if (const Statement* frame = map.Find("frame")) {
        player["m_bIsEnableDarkFrame"] = true;
        player["m_DarkFrameColor"] = color(*frame, frame->Option("amount", 0.7f));
    }
    const Statement* lamp = map.Find("lamp");
    if (lamp != nullptr) {
        player["m_bIsEnablePointLight"] = true;
        player["m_PointLightColor"] = color(*lamp, 1);
        player["m_fPointLightRange"] = lamp->Option("range", 8);
    }
    // The class name is already one entry, so more than one means that a frame or a lamp was set.
    if (player.size() > 1) components.push_back(player);
    if (const Statement* mist = map.Find("mist")) {
        components.push_back({{"class", "FogEffect"},
                              {"fogShader", shader("Post/Fog")},
                              {"m_bIsEnableDistanceFog", false},
                              {"m_fFogHeight", mist->Number(1)},
                              {"m_fFogDensity", mist->Option("density", 0.3f)},
                              {"m_FogColor", color(*mist, mist->Option("amount", 0.7f))}});
    }
    const Statement* bloom = map.Find("bloom");
    // A lamp without bloom still needs this component for its brightness, so it is written but
    // disabled and without the bloom settings. Bloom without a lamp is enabled, with a brightness
    // of 0.
    if (bloom != nullptr || lamp != nullptr) {
        // It also sets how brightly the lamp shines, whether it is on or not.
        const double brightness = lamp != nullptr ? Rounded(lamp->Option("strength", 1)) : 0;
        nlohmann::json effect = {{"class", "FastBloomEffect"},
                                 {"enabled", bloom != nullptr},
                                 {"lightIntensity0", brightness},
                                 {"lightIntensity1", brightness}};
        if (bloom != nullptr) {
            const double threshold = Rounded(bloom->Option("threshold", 0.6f));
            effect["bloomShader"] = shader("Post/FastBloom");
            effect["downSample"] = 2;
            effect["colorThreshold"] = {threshold, threshold, threshold, 1};
            effect["bloomColor"] = color(*bloom, 1);
            effect["bloomFactor"] = Rounded(bloom->Option("strength", 0.5f));
        }
        components.push_back(effect);
    }
    return nlohmann::json{{"components", components}}.dump();
}

}  // namespace game::pack
