/*
 * Renders the scenery into a height map along the light's direction and tells how much light
 * reaches a point. Project slides a point along its ray to the base height, so all points on one
 * ray share a texel. The constructor rasterizes the projected triangles, keeping the greatest
 * height in each texel, and Visibility projects its point the same way and compares.
 */
#include "pack/map/ShadowMap.h"

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <glm/common.hpp>

#include "pack/map/Land.h"

namespace game::pack {

// A direction of (0.6, 0.8, 0) drifts 0.75 for each unit of height. The floor of 0.05 limits the
// drift when the light is near the horizon.
ShadowMap::ShadowMap(const Land& land, glm::vec3 toLight, float texelsPerUnit)
    : slant_(glm::vec2(toLight.x, toLight.z) / std::max(toLight.y, 0.05f)),
      baseHeight_(land.Ground().Height(land.Map().Size() / 2)),
      texelsPerUnit_(texelsPerUnit),
      size_(glm::vec2(land.TileCount() * mapsource::kTileSize) * texelsPerUnit),
      heights_(static_cast<std::size_t>(size_.x * size_.y)) {
    std::vector<glm::vec3> projected;
    for (const Land::Instance& instance : land.Instances()) {
        if (instance.isCover) continue;
        projected.clear();
        for (const glm::vec3 vertex : instance.model->vertices) {
            projected.push_back(Project(instance.ToWorld(vertex)));
        }
        for (const auto& [a, b, c] : instance.model->triangles) {
            Rasterize(projected[a], projected[b], projected[c]);
        }
    }
}

float ShadowMap::Visibility(glm::vec3 position, float above) const {
    // The blend below reads a texel and its next neighbours, so with a size of 64 the position
    // stops at 62.99. Points outside take the edge's value.
    const glm::vec2 at =
        glm::clamp(glm::vec2(Project(position)), glm::vec2(0), glm::vec2(size_) - 1.01f);
    const glm::ivec2 texel(at);
    const glm::vec2 t = at - glm::vec2(texel);
    const float* row = &heights_[texel.y * size_.x + texel.x];
    // Compares first and blends afterwards, which softens the shadow's edge instead of inventing
    // heights between roof and ground.
    const auto lit = [&](const float* pair) {
        return glm::mix(pair[0] < above ? 1.0f : 0.0f, pair[1] < above ? 1.0f : 0.0f, t.x);
    };
    return glm::mix(lit(row), lit(row + size_.x), t.y);
}

glm::vec3 ShadowMap::Project(glm::vec3 position) const {
    const glm::vec2 foot = glm::vec2(position.x, position.z) - slant_ * (position.y - baseHeight_);
    return {foot * texelsPerUnit_ + glm::vec2(size_) / 2.0f, position.y};
}

void ShadowMap::Rasterize(glm::vec3 a, glm::vec3 b, glm::vec3 c) {
    const auto cross = [](glm::vec2 u, glm::vec2 v) { return u.x * v.y - u.y * v.x; };
    const float area = cross(b - a, c - a);
    // A triangle seen edge-on covers no texel and would divide by zero.
    if (std::abs(area) < 1e-6f) return;
    const glm::ivec2 low = glm::max(glm::ivec2(glm::min(a, glm::min(b, c)) + 1.0f), 0);
    const glm::ivec2 high = glm::min(glm::ivec2(glm::max(a, glm::max(b, c))), size_ - 1);
    for (int y = low.y; y <= high.y; ++y) {
        for (int x = low.x; x <= high.x; ++x) {
            const glm::vec2 offset = glm::vec2(x, y) - glm::vec2(a);
            // Dividing by the signed area makes u and v independent of the triangle's winding.
            const float u = cross(offset, c - a) / area, v = cross(b - a, offset) / area;
            if (u < 0 || v < 0 || u + v > 1) continue;
            float& height = heights_[y * size_.x + x];
            height = std::max(height, a.z + u * (b.z - a.z) + v * (c.z - a.z));
        }
    }
}

}  // namespace game::pack
