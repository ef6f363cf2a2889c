#include "map/Props.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>
#include <iterator>

#include "map/Noise.h"

namespace mapsource {

namespace {

constexpr float kMinSpacing = 0.5f;
constexpr float kJitter = 0.7f;  // of the spacing
constexpr float kMinLayerShare = 0.6f;

/// Returns the point at that distance from the start of a line.
glm::vec2 PointAlong(const std::vector<glm::vec2>& points, float distance) {
    for (std::size_t i = 1; i < points.size(); ++i) {
        const float length = glm::distance(points[i - 1], points[i]);
        if (distance < length) return glm::mix(points[i - 1], points[i], distance / length);
        distance -= length;
    }
    return points.back();
}

template <class T>
const T& Pick(const std::vector<T>& choices, float dice) {
    return choices[static_cast<std::size_t>(dice * static_cast<float>(choices.size()))];
}

}  // namespace

float Prop::DistanceToFootprint(glm::vec2 point) const {
    const glm::vec2 offset = point - at;
    const float sine = std::sin(glm::radians(turnDegrees));
    const float cosine = std::cos(glm::radians(turnDegrees));
    const glm::vec2 local(offset.x * cosine + offset.y * sine, offset.x * sine - offset.y * cosine);
    const glm::vec2 folded = glm::abs(glm::abs(local) - glm::vec2(model->halfSpan * size, 0));
    if (model->halfBox.x <= 0) return glm::length(folded) - model->radius * size;
    const glm::vec2 outside = folded - model->halfBox * size;
    return std::max(outside.x, outside.y);
}

float Prop::Reach() const {
    return size * (model->halfSpan + std::max(model->radius, glm::length(model->halfBox)));
}

float HeightOf(const Statement& statement, const Ground& ground, glm::vec2 at) {
    return statement.Option("at", ground.Height(at) + statement.Option("lift", 0));
}

std::vector<Prop> PropPlacer::Run(const std::vector<Statement>& statements,
                                  const std::function<bool(glm::vec2)>& blocksAt) {
    for (const Statement& statement : statements) {
        if (statement.verb == "model") Declare(statement);
        if (statement.verb == "row") Row(statement);
        if (statement.verb != "place") continue;
        for (std::size_t i = 1; i < std::max<std::size_t>(statement.words.size(), 2); i += 2) {
            const glm::vec2 at = statement.Point(i);
            props_.push_back({ModelsOf(statement).front(), at, HeightOf(statement, ground_, at),
                              statement.Option("turn", 180), statement.Option("size", 1), true});
        }
    }
    std::ranges::copy_if(props_, std::back_inserter(obstacles_),
                         [](const Prop& prop) { return prop.model->Blocks(); });
    for (const Statement& statement : statements) {
        if (statement.verb == "scatter") Scatter(statement, blocksAt);
    }
    return std::move(props_);
}

void PropPlacer::Declare(const Statement& statement) {
    const std::string& path = statement.Word(0);
    if (path.ends_with(".glb")) {
        statement.Fail("a model is named without its ending: " + path.substr(0, path.rfind('.')));
    }
    models_[path.substr(path.rfind('/') + 1)] = std::make_shared<const Model>(
        Model{path, statement.Option("round", 0), statement.Pair("box", {0, 0}) / 2.0f,
              statement.Option("span", 0) / 2, statement.Option("cover", 0) != 0});
}

PropPlacer::Models PropPlacer::ModelsOf(const Statement& statement) const {
    Models models;
    for (const std::string& name : SplitList(statement.Word(0))) {
        if (!models_.contains(name)) statement.Fail("there is no model " + name);
        models.push_back(models_.at(name));
    }
    return models;
}

const Shape& PropPlacer::ShapeOf(const Statement& statement, const std::string& name) const {
    if (!shapes_.contains(name)) statement.Fail("there is no shape " + name);
    return *shapes_.at(name);
}

void PropPlacer::Row(const Statement& statement) {
    const Models models = ModelsOf(statement);
    const float spacing = std::max(statement.Option("every", 2), kMinSpacing);
    const glm::vec2 sizes = statement.Pair("size", {1, 1});
    for (const Shape::Piece& piece : ShapeOf(statement, statement.Word(1)).Pieces()) {
        float length = 0;
        for (std::size_t i = 1; i < piece.points.size(); ++i) {
            length += glm::distance(piece.points[i - 1], piece.points[i]);
        }
        if (length == 0) statement.Fail("a row needs lines");
        const int count = std::max(1, static_cast<int>(std::lround(length / spacing)));
        const float step = length / static_cast<float>(count);
        for (int i = 0; i < count; ++i) {
            const glm::vec2 from = PointAlong(piece.points, static_cast<float>(i) * step);
            const glm::vec2 to = PointAlong(piece.points, static_cast<float>(i + 1) * step);
            const glm::vec2 direction = glm::normalize(to - from);
            const glm::vec2 at = PointAlong(piece.points, (static_cast<float>(i) + 0.5f) * step) +
                                 glm::vec2(-direction.y, direction.x) * statement.Option("side", 0);
            // The model's x runs along the line, and its front looks to the right of it.
            const float turn = glm::degrees(std::atan2(direction.y, direction.x)) + 180;
            const glm::ivec2 seed(at);
            props_.push_back({Pick(models, Random(seed.x, seed.y, 1)), at,
                              HeightOf(statement, ground_, at), turn + statement.Option("turn", 0),
                              glm::mix(sizes.x, sizes.y, Random(seed.x, seed.y, 2))});
        }
    }
}

void PropPlacer::Scatter(const Statement& statement,
                         const std::function<bool(glm::vec2)>& blocksAt) {
    const Models models = ModelsOf(statement);
    const Mask mask(statement, 1, shapes_);
    if (blocksAt && std::ranges::none_of(models, &Model::Blocks)) return;
    const float spacing = std::max(statement.Option("every", 4), kMinSpacing);
    const float room = statement.Option("room", 0.5f);
    const glm::vec2 sizes = statement.Pair("size", {0.85f, 1.25f});
    const glm::vec2 depths = statement.Pair("depth", {-1000, -0.15f});
    std::vector<std::size_t> layers;
    if (statement.Has("on")) {
        for (const std::string& name : SplitList(statement.options.at("on"))) {
            layers.push_back(ground_.LayerIndex(statement, name));
        }
    }
    const Shape* avoided =
        statement.Has("off") ? &ShapeOf(statement, statement.options.at("off")) : nullptr;

    const glm::ivec2 count(glm::vec2(size_ + 2 * kTileSize) / spacing);
    for (int y = 0; y < count.y; ++y) {
        for (int x = 0; x < count.x; ++x) {
            const auto dice = [&](std::uint32_t draw) { return Random(x, y, mask.Seed() + draw); };
            const glm::vec2 jitter = (glm::vec2(dice(3), dice(4)) - 0.5f) * kJitter;
            const glm::vec2 at = (glm::vec2(x, y) + 0.5f + jitter) * spacing - float{kTileSize};
            if (blocksAt && !blocksAt(at)) continue;
            const float depth = ground_.WaterDepth(at);
            if (depth < depths.x || depth > depths.y) continue;
            if (dice(5) >= mask.Weight(at) || !HasRoom(at, room, layers)) continue;
            if (avoided != nullptr && avoided->Distance(at, room) < room) continue;
            props_.push_back({Pick(models, dice(6)), at, HeightOf(statement, ground_, at),
                              360 * dice(7), glm::mix(sizes.x, sizes.y, dice(8))});
        }
    }
}

bool PropPlacer::HasRoom(glm::vec2 at, float room, const std::vector<std::size_t>& layers) const {
    const auto isInTheWay = [&](const Prop& prop) {
        return glm::distance(at, prop.at) < prop.Reach() + room &&
               prop.DistanceToFootprint(at) < room;
    };
    const auto isOnLayers = [&](glm::vec2 side) {
        const Ground::Weights weights = ground_.WeightsAt(at + side * room);
        float share = 0;
        for (const std::size_t layer : layers) share += weights[layer];
        return share >= kMinLayerShare;
    };
    const glm::vec2 sides[] = {{0, 0}, {1, 0}, {-1, 0}, {0, 1}, {0, -1}};
    return (layers.empty() || std::ranges::all_of(sides, isOnLayers)) &&
           std::ranges::none_of(obstacles_, isInTheWay);
}

}  // namespace mapsource
