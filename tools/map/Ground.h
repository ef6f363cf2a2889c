#pragma once

#include <array>
#include <cstddef>
#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <vector>

#include "map/Shape.h"
#include "map/Statement.h"

namespace mapsource {

constexpr int kTileSize = 32;   // units; the land reaches one tile beyond the map on each side
constexpr int kVertexStep = 2;  // units between the terrain's vertices
constexpr std::size_t kMaxLayers = 12;

/// The terrain of a map: its heights, its water and its texture layers. Places are in units from
/// the map's north-west corner, x to the east and y to the south.
class Ground {
public:
    struct Layer {
        std::string name;
        std::string texture;  // its resource path
        float repeat;         // times per tile
    };
    using Weights = std::array<float, kMaxLayers>;

    Ground() = default;
    Ground(const std::vector<Statement>& statements, const Shapes& shapes, glm::ivec2 size);

    /// On the triangles that the client draws.
    float Height(glm::vec2 at) const;
    std::optional<float> WaterLevel() const { return waterLevel_; }
    /// Negative on dry land.
    float WaterDepth(glm::vec2 at) const { return waterLevel_.value_or(0) - Height(at); }

    const std::vector<Layer>& Layers() const { return layers_; }
    std::size_t LayerIndex(const Statement& statement, const std::string& name) const;
    /// The share of each layer; they sum up to 1.
    Weights WeightsAt(glm::vec2 at) const;

private:
    struct Paint {
        std::size_t layer;
        Mask mask;
    };

    void Sculpt(const Statement& statement, const Shapes& shapes);

    glm::ivec2 vertices_{0};
    std::vector<float> heights_;  // row by row
    std::optional<float> waterLevel_;
    std::vector<Layer> layers_;
    std::vector<Paint> paints_;
};

}  // namespace mapsource
