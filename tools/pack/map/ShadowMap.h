#pragma once

#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <vector>

namespace game::pack {

class Land;

/// The scenery of a map as a distant light sees it: for each ray, the height of the first hit.
/// Ground cover and the terrain cast no shadow.
class ShadowMap {
public:
    ShadowMap(const Land& land, glm::vec3 toLight, float texelsPerUnit);

    /// Returns how much of the light arrives, from 0 to 1. Only what is higher than `above` counts.
    float Visibility(glm::vec3 position, float above) const;

private:
    /// Returns the texel coordinates, and the height as z.
    glm::vec3 Project(glm::vec3 position) const;
    void Rasterize(glm::vec3 a, glm::vec3 b, glm::vec3 c);

    glm::vec2 slant_;  // how far a ray drifts for each unit of height
    float baseHeight_;
    float texelsPerUnit_;
    glm::ivec2 size_;
    std::vector<float> heights_;
};

}  // namespace game::pack
