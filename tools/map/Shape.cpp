#include "map/Shape.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <limits>

#include "map/Noise.h"

namespace mapsource {

namespace {

constexpr float kExactReach = 3;  // units beyond the soft edge in which distances are exact
constexpr float kRoughWave = 2.5f;

std::vector<glm::vec2> PointsFrom(const Statement& statement, std::size_t first) {
    std::vector<glm::vec2> points = {statement.Point(first)};
    for (std::size_t i = first + 2; i < std::max(statement.words.size(), first + 4); i += 2) {
        points.push_back(statement.Point(i));
    }
    return points;
}

/// Cuts the corners of a line; its ends stay.
std::vector<glm::vec2> Rounded(const std::vector<glm::vec2>& points) {
    std::vector<glm::vec2> rounded = {points.front()};
    for (std::size_t i = 1; i < points.size(); ++i) {
        if (i > 1) rounded.push_back(glm::mix(points[i - 1], points[i], 0.25f));
        if (i + 1 < points.size()) rounded.push_back(glm::mix(points[i - 1], points[i], 0.75f));
    }
    rounded.push_back(points.back());
    return rounded;
}

float DistanceTo(const Shape::Piece& piece, glm::vec2 at) {
    float nearest = std::numeric_limits<float>::max();  // squared
    bool isInside = false;
    for (std::size_t i = 1; i < piece.points.size(); ++i) {
        const glm::vec2 edge = piece.points[i] - piece.points[i - 1];
        const glm::vec2 fromStart = at - piece.points[i - 1];
        const float along = glm::dot(fromStart, edge) / std::max(glm::dot(edge, edge), 1e-9f);
        const glm::vec2 off = fromStart - edge * std::clamp(along, 0.0f, 1.0f);
        nearest = std::min(nearest, glm::dot(off, off));
        const bool crossesRow = (piece.points[i - 1].y > at.y) != (piece.points[i].y > at.y);
        if (piece.isClosed && crossesRow && fromStart.x < edge.x * fromStart.y / edge.y)
            isInside = !isInside;
    }
    return (isInside ? -1.0f : 1.0f) * std::sqrt(nearest) - piece.radius;
}

}  // namespace

void Shape::Add(const Statement& statement) {
    const std::string& kind = statement.Word(1);
    Piece piece;
    if (kind == "circle") {
        piece.points = {statement.Point(2), statement.Point(2)};
        piece.radius = statement.Number(4);
        statement.AllowWords(5);
    } else if (kind == "box") {
        statement.AllowWords(6);
        const glm::vec2 a = statement.Point(2), b = statement.Point(4);
        piece.points = {a, {b.x, a.y}, b, {a.x, b.y}};
        piece.isClosed = true;
    } else if (kind == "polygon") {
        piece.points = PointsFrom(statement, 2);
        piece.isClosed = true;
    } else if (kind == "line" || kind == "curve") {
        piece.radius = statement.Number(2) / 2;
        piece.points = PointsFrom(statement, 3);
        if (kind == "curve") piece.points = Rounded(Rounded(piece.points));
    } else {
        statement.Fail("a shape is a circle, box, polygon, line or curve");
    }
    if (piece.isClosed) piece.points.push_back(piece.points.front());
    piece.low = piece.high = piece.points.front();
    for (const glm::vec2 point : piece.points) {
        piece.low = glm::min(piece.low, point - piece.radius);
        piece.high = glm::max(piece.high, point + piece.radius);
    }
    pieces_.push_back(std::move(piece));
}

float Shape::Distance(glm::vec2 at, float limit) const {
    for (const Piece& piece : pieces_) {
        const glm::vec2 outside = glm::max(piece.low - at, at - piece.high);
        if (std::max(outside.x, outside.y) < limit) limit = std::min(limit, DistanceTo(piece, at));
    }
    return limit;
}

Mask::Mask(const Statement& statement, std::size_t index, const Shapes& shapes)
    : soft_(std::max(statement.Option("soft", 0), 1e-3f)),
      grow_(statement.Option("grow", 0)),
      rough_(std::abs(statement.Option("rough", 0))),
      amount_(statement.Option("amount", 1)),
      patches_(statement.Option("patches", 1)),
      wave_(std::max(statement.Option("wave", 10), 0.1f)) {
    for (const std::string& word : statement.words) {
        for (const char letter : word) seed_ = seed_ * 31 + static_cast<unsigned char>(letter);
    }
    const std::string& word = statement.Word(index);
    if (word == "all") return;
    isInverted_ = word.starts_with('!');
    const auto found = shapes.find(word.substr(isInverted_ ? 1 : 0));
    if (found == shapes.end()) statement.Fail("there is no shape " + word);
    shape_ = found->second;
}

float Mask::Distance(glm::vec2 at) const {
    if (!shape_) return -kExactReach;
    const float limit = soft_ + std::abs(grow_) + rough_ + kExactReach;
    const float distance = shape_->Distance(at, limit);
    const bool isRough = rough_ > 0 && std::abs(distance) < limit;
    const float wobble = isRough ? rough_ * FractalNoise(at / (kRoughWave + rough_), seed_) : 0;
    return (isInverted_ ? -distance : distance) - grow_ + wobble;
}

float Mask::Weight(glm::vec2 at) const {
    const float weight = amount_ * (1 - glm::smoothstep(0.0f, soft_, Distance(at)));
    if (weight == 0 || patches_ >= 1) return weight;
    const float noise = FractalNoise(at / wave_, seed_ + 2) + 1.2f * (patches_ - 0.5f);
    return weight * glm::smoothstep(-0.2f, 0.2f, noise);
}

}  // namespace mapsource
