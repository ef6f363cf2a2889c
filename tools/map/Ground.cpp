#include "map/Ground.h"

#include <algorithm>

#include "map/Noise.h"

namespace mapsource {

namespace {

constexpr float kDefaultHeight = 20;

}  // namespace

Ground::Ground(const std::vector<Statement>& statements, const Shapes& shapes, glm::ivec2 size)
    : vertices_((size + 2 * kTileSize) / kVertexStep + 1),
      heights_(static_cast<std::size_t>(vertices_.x * vertices_.y), kDefaultHeight) {
    for (const Statement& statement : statements) {
        const std::string& verb = statement.verb;
        if (verb == "base") std::ranges::fill(heights_, statement.Number(0));
        if (verb == "raise" || verb == "hills" || verb == "level") Sculpt(statement, shapes);
        if (verb == "water") waterLevel_ = statement.Number(0);
        if (verb == "layer") {
            if (layers_.size() == kMaxLayers) statement.Fail("too many layers");
            layers_.push_back(
                {statement.Word(0), statement.Word(1), statement.Option("repeat", 4)});
        }
        if (verb == "paint") {
            paints_.push_back({LayerIndex(statement, statement.Word(0)), {statement, 1, shapes}});
        }
    }
}

void Ground::Sculpt(const Statement& statement, const Shapes& shapes) {
    const float value = statement.Number(0);
    const float wave = std::max(statement.Option("wave", 30), 1.0f);
    const bool isHills = statement.verb == "hills", isLevel = statement.verb == "level";
    const Mask mask(statement, 1, shapes);
    float* height = heights_.data();
    for (int y = 0; y < vertices_.y; ++y) {
        for (int x = 0; x < vertices_.x; ++x, ++height) {
            const glm::vec2 at(glm::ivec2(x, y) * kVertexStep - kTileSize);
            const float weight = mask.Weight(at);
            if (weight == 0) continue;
            const float change = isHills   ? value * FractalNoise(at / wave, mask.Seed())
                                 : isLevel ? value - *height
                                           : value;
            *height += weight * change;
        }
    }
}

float Ground::Height(glm::vec2 at) const {
    const glm::vec2 place = glm::clamp((at + float{kTileSize}) / float{kVertexStep}, glm::vec2(0),
                                       glm::vec2(vertices_ - 1));
    const glm::ivec2 quad = glm::min(glm::ivec2(place), vertices_ - 2);
    const glm::vec2 t = place - glm::vec2(quad);
    const float* north = &heights_[static_cast<std::size_t>(quad.y * vertices_.x + quad.x)];
    const float* south = north + vertices_.x;
    // The diagonal runs from the south-west to the north-east.
    if (t.x + t.y <= 1) return north[0] + t.x * (north[1] - north[0]) + t.y * (south[0] - north[0]);
    return south[1] + (1 - t.x) * (south[0] - south[1]) + (1 - t.y) * (north[1] - south[1]);
}

std::size_t Ground::LayerIndex(const Statement& statement, const std::string& name) const {
    const auto found = std::ranges::find(layers_, name, &Layer::name);
    if (found == layers_.end()) statement.Fail("there is no layer " + name);
    return static_cast<std::size_t>(found - layers_.begin());
}

Ground::Weights Ground::WeightsAt(glm::vec2 at) const {
    Weights weights{};
    float uncovered = 1;
    for (auto paint = paints_.rbegin(); paint != paints_.rend() && uncovered > 0; ++paint) {
        const float share = uncovered * paint->mask.Weight(at);
        weights[paint->layer] += share;
        uncovered -= share;
    }
    weights[0] += uncovered;
    return weights;
}

}  // namespace mapsource
