#pragma once

#include <glm/vec2.hpp>
#include <string>

#include "pack/BundleFile.h"
#include "pack/map/Land.h"

// The files of a map; docs/maps.md lists them. Each function returns the bytes of one.
namespace game::pack {

// SceneFiles.cpp
std::string SceneFile(const Land& land);
std::string RegionFile(const Land& land, glm::ivec2 region);
/// The template of a unit that is a group.
BundleEntry GroupTemplate(const Land& land, const Land::Unit& unit);

/// The template of the settings that the game camera takes over.
std::string CameraTemplate(const Land& land);

// TerrainFiles.cpp
std::string TerrainFile(const Land& land, const Land::Tile& tile);
std::string SplatImage(const Land& land, const Land::Tile& tile);
std::string WaterDepthImage(const Land& land, const Land::Tile& tile);
std::string HeightFile(const Land& land);

// HitLayer.cpp
/// The template "hit" and its mesh.
Entries HitLayer(const Land& land);

// NavMeshFile.cpp
std::string NavMeshFile(const Land& land);

/// The depth at which water is opaque.
inline float VisibleDepth(const Land& land) {
    return land.Map().Require("water").Option("depth", 1);
}

}  // namespace game::pack
