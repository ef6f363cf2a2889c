/*
 * Makes the base layer here, where `Splat` is a complete type.
 */
#include "world/terrain/TerrainConfig.h"

#include "world/terrain/Splat.h"

namespace game {

TerrainConfig::TerrainConfig() : baseSplat(std::make_shared<Splat>()) {}

}  // namespace game
