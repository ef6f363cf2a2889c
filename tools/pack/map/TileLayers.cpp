/*
 * Chooses at most four ground layers for each tile so that little is lost inside it and few layers
 * break off at its borders. The constructor samples the ground once, gives each tile its heaviest
 * layers, then lets Improve swap them, round by round, while that lowers CostOf. The steps need
 * this order: totals come from the samples, and costs look at the layers of neighbours, so each
 * tile must have some before the first round. Shown is the one model of what a tile displays,
 * shared by the costs, the seams and the shares that are handed out.
 */
#include "pack/map/TileLayers.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <glm/common.hpp>
#include <numeric>
#include <utility>

namespace game::pack {

namespace {

constexpr std::size_t kMaxLayers = 4;  // of a tile
constexpr float kBorderWeight = 20;    // a seam is seen from farther than a patch that is missing
constexpr int kMaxRounds = 8;
constexpr float kVisibleShare = 0.2f;  // smaller differences blur into each other
constexpr float kFarShare = 0.1f;      // so much less a place counts where nobody walks
constexpr float kLeastGain = 0.01f;    // rounding errors must not decide
constexpr glm::ivec2 kNeighbours[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

// Sample 0 lies one whole tile before the origin, so the tile at (1, 1) begins at (0, 0).
glm::ivec2 PlaceOf(glm::ivec2 sample) {
    return sample * mapsource::kVertexStep - mapsource::kTileSize;
}

bool IsNearWalkable(const mapsource::MapSource& map, glm::ivec2 at) {
    constexpr int kUnits = 4;
    // Tries the place itself and eight around it, four units off. Since places start before the
    // origin, the map is also asked about negative cells.
    for (const int x : {-kUnits, 0, kUnits}) {
        for (const int y : {-kUnits, 0, kUnits}) {
            const glm::ivec2 cell = (at + glm::ivec2(x, y)) * mapsource::kCellsPerUnit;
            if (map.IsWalkable(cell.x, cell.y)) return true;
        }
    }
    return false;
}

}  // namespace

TileLayers::TileLayers(const mapsource::MapSource& map, glm::ivec2 tileCount)
    : tileCount_(tileCount) {
    map.Require("layer");
    const mapsource::Ground& ground = map.GetGround();
    // Both ends are included: neighbouring tiles share the samples on their border, and SampleAt
    // counts on rows of tileCount.x * kSamples + 1.
    for (int y = 0; y <= tileCount.y * kSamples; ++y) {
        for (int x = 0; x <= tileCount.x * kSamples; ++x) {
            const glm::ivec2 at = PlaceOf({x, y});
            samples_.push_back({ground.WeightsAt(at), IsNearWalkable(map, at)});
        }
    }
    // Row by row, as Of computes its index; the tiles' layers are appended in this order.
    const auto forEachTile = [&](const auto& visit) {
        for (int y = 0; y < tileCount.y; ++y) {
            for (int x = 0; x < tileCount.x; ++x) visit(glm::ivec2(x, y));
        }
    };
    forEachTile([&](glm::ivec2 tile) {
        Layers& layers = layers_.emplace_back(ground.Layers().size());
        std::iota(layers.begin(), layers.end(), 0);
        // A stable sort keeps equal totals in the ground's own order, so the same map gives the
        // same choice.
        std::ranges::stable_sort(
            layers, std::greater(),
            [totals = TotalsOf(tile)](std::size_t layer) { return totals[layer]; });
        layers.resize(std::min(layers.size(), kMaxLayers));
    });
    // Each choice changes what is best beside it.
    bool hasChanged = true;
    for (int round = 0; hasChanged && round < kMaxRounds; ++round) {
        hasChanged = false;
        // The operator |= does not stop early, so a round visits every tile even after a change.
        forEachTile([&](glm::ivec2 tile) { hasChanged |= Improve(tile); });
    }
}

TileLayers::Weights TileLayers::Shown(const Weights& weights, const Layers& layers) {
    Weights shown{};
    float left = 1;
    // Weights of 0.5, 0.3 and 0.2 with only the first two layers show as 0.7, 0.3 and 0. The list
    // must not be empty, as its front takes the rest.
    for (const std::size_t layer : layers) left -= shown[layer] = weights[layer];
    shown[layers.front()] += left;
    return shown;
}

std::pair<std::size_t, float> TileLayers::Difference(const Weights& weights, const Layers& some,
                                                     const Layers& others) {
    const Weights here = Shown(weights, some), there = Shown(weights, others);
    std::pair<std::size_t, float> most{0, 0};
    for (std::size_t i = 0; i < weights.size(); ++i) {
        // The layer that one of them lacks, and not what it shows in its place.
        const float share = std::min(weights[i], std::abs(here[i] - there[i]));
        if (share > most.second) most = {i, share};
    }
    return most;
}

glm::vec4 TileLayers::SharesAt(const mapsource::Ground& ground, glm::vec2 at,
                               const Layers& layers) {
    const Weights shown = Shown(ground.WeightsAt(at), layers);
    glm::vec4 shares(0);
    // The channel is the place in the list, not the layer's index. Channels beyond the list stay
    // 0, and a list longer than four would not fit.
    for (std::size_t i = 0; i < layers.size(); ++i) shares[static_cast<int>(i)] = shown[layers[i]];
    return shares;
}

template <class F>
void TileLayers::AlongBorder(glm::ivec2 tile, glm::ivec2 toNeighbour, const F& visit) const {
    // A neighbour to the right or at a higher y shares the border where that neighbour begins; for
    // the other two it is where this tile begins. Either way both tiles visit the same samples.
    const glm::ivec2 first = (tile + glm::max(toNeighbour, 0)) * kSamples;
    // Swapping x and y turns the direction across the border into the one along it: (1, 0) gives
    // (0, 1).
    const glm::ivec2 step = glm::abs(glm::ivec2(toNeighbour.y, toNeighbour.x));
    for (int i = 0; i <= kSamples; ++i) visit(first + i * step, SampleAt(first + i * step));
}

TileLayers::Weights TileLayers::TotalsOf(glm::ivec2 tile) const {
    Weights totals{};
    for (int y = 0; y <= kSamples; ++y) {
        for (int x = 0; x <= kSamples; ++x) {
            const Sample& sample = SampleAt(tile * kSamples + glm::ivec2(x, y));
            for (std::size_t i = 0; i < totals.size(); ++i)
                totals[i] += sample.weights[i] * (sample.isNear ? 1 : kFarShare);
        }
    }
    return totals;
}

float TileLayers::CostOf(glm::ivec2 tile, const Weights& totals, const Layers& layers) const {
    // First what the tile would leave out: the sum of all totals without those of its layers.
    float cost = std::reduce(totals.begin(), totals.end());
    for (const std::size_t layer : layers) cost -= totals[layer];
    for (const glm::ivec2 toNeighbour : kNeighbours) {
        if (!HasTile(tile + toNeighbour)) continue;
        const Layers& others = Of(tile + toNeighbour);
        AlongBorder(tile, toNeighbour, [&](glm::ivec2, const Sample& sample) {
            // A share of 0.3 that breaks off at a near sample costs 6, as much as leaving out a
            // layer that fully covers six near samples. Far from walkable ground it costs 0.6.
            const float weight = kBorderWeight * (sample.isNear ? 1 : kFarShare);
            cost += weight * Difference(sample.weights, layers, others).second;
        });
    }
    return cost;
}

bool TileLayers::Improve(glm::ivec2 tile) {
    const Weights totals = TotalsOf(tile);
    Layers present;
    for (std::size_t i = 0; i < totals.size(); ++i) {
        if (totals[i] > 0) present.push_back(i);
    }
    // With so few present, the constructor's choice already holds them all.
    if (present.size() <= kMaxLayers) return false;
    // The sets below are picked in this order, so the front of each is its heaviest layer, the one
    // that Shown lets fill in.
    std::ranges::stable_sort(present, std::greater(),
                             [&](std::size_t layer) { return totals[layer]; });

    Layers& chosen = layers_[tile.y * tileCount_.x + tile.x];
    Layers best = chosen;
    float bestCost = CostOf(tile, totals, chosen);
    std::vector<char> isTaken(present.size());
    // Starts with the four heaviest taken. This is the greatest arrangement, so prev_permutation
    // passes through every set of four before it ends: 5 for five layers, 15 for six.
    std::fill_n(isTaken.begin(), kMaxLayers, 1);
    do {
        Layers layers;
        for (std::size_t i = 0; i < present.size(); ++i) {
            if (isTaken[i] != 0) layers.push_back(present[i]);
        }
        const float cost = CostOf(tile, totals, layers);
        // A tie keeps the present choice, which lets the rounds settle.
        if (cost < bestCost - kLeastGain) {
            bestCost = cost;
            best = std::move(layers);
        }
    } while (std::ranges::prev_permutation(isTaken).found);
    // The new choice is in place at once, so tiles visited later in the same round already reckon
    // with it.
    return std::exchange(chosen, best) != best;
}

std::vector<TileLayers::Seam> TileLayers::Seams() const {
    std::vector<Seam> seams;
    for (int y = 0; y < tileCount_.y; ++y) {
        for (int x = 0; x < tileCount_.x; ++x) {
            // Looking in two directions only meets each inner border once.
            for (const glm::ivec2 toNeighbour : {glm::ivec2(1, 0), {0, 1}}) {
                const glm::ivec2 tile(x, y);
                if (!HasTile(tile + toNeighbour)) continue;
                // Starting at the threshold means that a seam is filled in only where the
                // difference is visible.
                float worst = kVisibleShare;
                Seam seam{};
                AlongBorder(tile, toNeighbour, [&](glm::ivec2 at, const Sample& sample) {
                    const auto [layer, share] =
                        Difference(sample.weights, Of(tile), Of(tile + toNeighbour));
                    if (share <= worst) return;
                    worst = share;
                    seam = {layer, PlaceOf(at)};
                });
                if (worst > kVisibleShare) seams.push_back(seam);
            }
        }
    }
    return seams;
}

}  // namespace game::pack
