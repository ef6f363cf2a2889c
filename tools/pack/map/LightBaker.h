#pragma once

#include <glm/vec3.hpp>
#include <vector>

#include "pack/map/Image.h"
#include "pack/map/Land.h"
#include "pack/map/ShadowMap.h"

namespace game::pack {

/// The numbers of a map's lightmaps.
enum Lightmap { kGroundLightmap, kPropLightmap, kLightmapCount };

/// Bakes the sun with its shadows, the sky as far as it is open, and the point lights.
class LightBaker {
public:
    explicit LightBaker(const Land& land);

    /// One image for the whole land, north at its lower edge. The map's tints are in it too.
    Image BakeGround() const;
    /// A patch for each instance.
    Image BakeProps() const;

private:
    /// How much of the sun (x) and of the sky (y) the position sees.
    glm::vec2 Openness(glm::vec3 position, float above) const;
    /// Returns the lightmap's colour; middle grey leaves a surface as it is.
    glm::vec3 Shade(glm::vec3 position, glm::vec3 normal, glm::vec2 openness) const;
    void AddLight(const PointLight& light);

    const Land& land_;
    glm::vec3 toSun_;
    glm::vec3 sunLight_, skyLight_;  // linear
    ShadowMap sun_;
    std::vector<ShadowMap> sky_;
    std::vector<std::vector<PointLight>> lights_;  // for each tile, those that reach it
};

}  // namespace game::pack
