#pragma once

#include <functional>
#include <glm/vec2.hpp>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "map/Ground.h"
#include "map/Shape.h"
#include "map/Statement.h"

namespace mapsource {

/// What a `model` statement says about a piece of scenery.
struct Model {
    bool Blocks() const { return radius > 0 || halfBox.x > 0; }

    std::string path;      // its resource path
    float radius = 0;      // of a round footprint
    glm::vec2 halfBox{0};  // of a rectangular one
    float halfSpan = 0;    // with two feet, how far each is from the middle
    bool isCover = false;  // grass and the like: follows the slope and is seen from near only
};

/// One model in its place.
struct Prop {
    /// Negative inside the footprint.
    float DistanceToFootprint(glm::vec2 point) const;
    /// The radius of a circle around the footprint.
    float Reach() const;

    std::shared_ptr<const Model> model;
    glm::vec2 at{0};
    float height = 0;
    float turnDegrees = 0;  // clockwise; at 0 its front looks north
    float size = 1;
    bool isSingle = false;  // placed by a statement of its own
};

/// Returns the height of what a statement puts on the ground: `at`, or `lift` above the ground.
float HeightOf(const Statement& statement, const Ground& ground, glm::vec2 at);

/// Carries out the statements `place`, `row` and `scatter`.
class PropPlacer {
public:
    PropPlacer(const Shapes& shapes, const Ground& ground, glm::ivec2 size)
        : shapes_(shapes), ground_(ground), size_(size) {}

    /// With `blocksAt`, scattered props are left out unless they have a footprint and stand where
    /// it returns true. The others are the same either way.
    std::vector<Prop> Run(const std::vector<Statement>& statements,
                          const std::function<bool(glm::vec2)>& blocksAt = {});

private:
    using Models = std::vector<std::shared_ptr<const Model>>;

    void Declare(const Statement& statement);
    Models ModelsOf(const Statement& statement) const;
    const Shape& ShapeOf(const Statement& statement, const std::string& name) const;
    void Row(const Statement& statement);
    void Scatter(const Statement& statement, const std::function<bool(glm::vec2)>& blocksAt);
    bool HasRoom(glm::vec2 at, float room, const std::vector<std::size_t>& layers) const;

    const Shapes& shapes_;
    const Ground& ground_;
    glm::ivec2 size_;
    std::map<std::string, std::shared_ptr<const Model>> models_;
    std::vector<Prop> props_;
    std::vector<Prop> obstacles_;  // placed by hand; nothing is scattered into them
};

}  // namespace mapsource
