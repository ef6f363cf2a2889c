#pragma once

#include <cstddef>
#include <cstdint>
#include <glm/vec2.hpp>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "map/Statement.h"

namespace mapsource {

/// A named part of the ground plan: the union of circles, boxes, polygons and thick lines.
class Shape {
public:
    struct Piece {
        std::vector<glm::vec2> points;  // a closed piece repeats its first point
        float radius = 0;
        bool isClosed = false;
        glm::vec2 low{0}, high{0};  // its bounds
    };

    /// Adds the piece of a `shape` statement.
    void Add(const Statement& statement);
    /// Returns the distance to the outline, negative inside, and `limit` at most.
    float Distance(glm::vec2 at, float limit) const;
    const std::vector<Piece>& Pieces() const { return pieces_; }

private:
    std::vector<Piece> pieces_;
};

using Shapes = std::map<std::string, std::shared_ptr<Shape>>;

/// Where a statement applies: a shape, everything outside it (`!name`) or `all`, with the options
/// that move, roughen and soften the edge.
class Mask {
public:
    /// The shape is named by the statement's word `index`.
    Mask(const Statement& statement, std::size_t index, const Shapes& shapes);

    /// Negative inside. Exact only near the edge.
    float Distance(glm::vec2 at) const;
    /// From 0 outside to 1 inside.
    float Weight(glm::vec2 at) const;
    /// Depends on the statement's words, so that editing one line leaves the others' dice alone.
    std::uint32_t Seed() const { return seed_; }

private:
    std::shared_ptr<const Shape> shape_;  // empty for `all`
    bool isInverted_ = false;
    float soft_, grow_, rough_, amount_, patches_, wave_;
    std::uint32_t seed_ = 0;
};

}  // namespace mapsource
