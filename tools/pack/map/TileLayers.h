#pragma once

#include <cstddef>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <utility>
#include <vector>

#include "map/MapSource.h"

namespace game::pack {

/// Which layers of the ground each tile shows. A tile has room for four: where more meet, it
/// prefers those that its neighbours show on the common borders.
class TileLayers {
public:
    /// Of one tile, the one that covers most of it first.
    using Layers = std::vector<std::size_t>;

    /// Where a layer ends in a straight line, since only one of two tiles has it.
    struct Seam {
        std::size_t layer;
        glm::vec2 at;
    };

    TileLayers(const mapsource::MapSource& map, glm::ivec2 tileCount);

    /// By the tile's column and row.
    const Layers& Of(glm::ivec2 tile) const { return layers_[tile.y * tileCount_.x + tile.x]; }
    /// The worst place of each border that has one.
    std::vector<Seam> Seams() const;

    /// Returns the shares that a tile with these layers shows. The first one takes over the share
    /// of those that are left out.
    static glm::vec4 SharesAt(const mapsource::Ground& ground, glm::vec2 at, const Layers& layers);

private:
    using Weights = mapsource::Ground::Weights;

    static constexpr int kSamples = mapsource::kTileSize / mapsource::kVertexStep;  // along a tile

    static Weights Shown(const Weights& weights, const Layers& layers);

    /// Returns the layer in whose share tiles with these layers differ most, and by how much.
    static std::pair<std::size_t, float> Difference(const Weights& weights, const Layers& some,
                                                    const Layers& others);

    struct Sample {
        Weights weights;
        bool isNear;  // to where players walk
    };

    const Sample& SampleAt(glm::ivec2 at) const {
        return samples_[at.y * (tileCount_.x * kSamples + 1) + at.x];
    }
    bool HasTile(glm::ivec2 tile) const {
        return tile.x >= 0 && tile.y >= 0 && tile.x < tileCount_.x && tile.y < tileCount_.y;
    }
    /// Calls `visit(place, sample)` along the border that the tile shares with that neighbour.
    template <class F>
    void AlongBorder(glm::ivec2 tile, glm::ivec2 toNeighbour, const F& visit) const;

    /// How much each layer counts in the tile.
    Weights TotalsOf(glm::ivec2 tile) const;
    float CostOf(glm::ivec2 tile, const Weights& totals, const Layers& layers) const;
    /// Returns whether the tile has got other layers.
    bool Improve(glm::ivec2 tile);

    glm::ivec2 tileCount_;
    std::vector<Sample> samples_;  // at the terrain's vertices, row by row
    std::vector<Layers> layers_;
};

}  // namespace game::pack
