/*
 * Collects coloured triangles and turns them into a mesh. At sets the place for what follows, the
 * shape methods all end in Triangle, which applies that place, and Make copies the result into a
 * new mesh asset. Nearly all of them return the object itself, so calls can be chained.
 */
#pragma once

#include <cmath>
#include <glm/ext/matrix_transform.hpp>
#include <glm/trigonometric.hpp>
#include <numbers>
#include <string>
#include <utility>
#include <vector>

#include "engine/draw/assets/Mesh.h"

namespace engine {

/// Puts small models together from turned shapes and boxes, with flat faces and plain colours.
class Shapes {
public:
    /// What is added next stands there.
    Shapes& At(Vector3 place, float turnDegrees = 0, Vector3 scale = Vector3(1)) {
        // Works from right to left: scale, then turn about the upright axis, then move. It starts
        // from the identity each time, so places replace each other and do not add up. Mirroring
        // with one negative scale would reverse the corner order and turn the faces inside out.
        place_ = glm::scale(
            glm::rotate(glm::translate(Matrix4(1), place), glm::radians(turnDegrees), kUp), scale);
        return *this;
    }

    Shapes& Triangle(Vector3 a, Vector3 b, Vector3 c, const Color& color) {
        for (const Vector3 corner : {a, b, c}) {
            // No corner is shared between triangles. That keeps the normals of neighbours from
            // being averaged, and so the faces flat.
            triangles_.push_back(static_cast<std::uint32_t>(vertices_.size()));
            vertices_.emplace_back(place_ * Vector4(corner, 1));
            colors_.push_back(color);
        }
        return *this;
    }
    /// Corners clockwise, seen from the front.
    Shapes& Face(Vector3 a, Vector3 b, Vector3 c, Vector3 d, const Color& color) {
        // Splits along the line from a to c; both halves keep the clockwise order.
        return Triangle(a, b, c, color).Triangle(a, c, d, color);
    }

    /// Stands on its place.
    Shapes& Box(Vector3 size, const Color& color) {
        // Half the width and depth but the full height, since the box starts at height 0.
        const Vector3 h(size.x / 2, size.y, size.z / 2);
        // Starts at the lower left corner as seen from outside. For a box of 2 x 3 x 4 the first
        // side begins at (-1, 0, -2) and goes over (-1, 3, -2) and (1, 3, -2) to (1, 0, -2).
        const auto side = [&](Vector3 right, Vector3 out) {
            const Vector3 low = out - right;
            Face(low, low + Vector3(0, h.y, 0), low + 2.0f * right + Vector3(0, h.y, 0),
                 low + 2.0f * right, color);
        };
        side({h.x, 0, 0}, {0, 0, -h.z});
        side({-h.x, 0, 0}, {0, 0, h.z});
        side({0, 0, h.z}, {h.x, 0, 0});
        side({0, 0, -h.z}, {-h.x, 0, 0});
        // This is the top. There is no bottom face.
        return Face({-h.x, h.y, -h.z}, {-h.x, h.y, h.z}, {h.x, h.y, h.z}, {h.x, h.y, -h.z}, color);
    }

    /// Turns a line of points (distance from the axis, height), from the bottom up, about the axis.
    Shapes& Turned(const std::vector<Vector2>& line, int sides, const Color& color) {
        const auto point = [&](Vector2 at, int side) {
            const float turn = 2 * std::numbers::pi_v<float> * static_cast<float>(side) /
                               static_cast<float>(sides);
            return Vector3(at.x * std::cos(turn), at.y, at.x * std::sin(turn));
        };
        // Each pair of neighbouring points makes one band; written with i + 1, the test also holds
        // for an empty line.
        for (std::size_t i = 0; i + 1 < line.size(); ++i) {
            for (int side = 0; side < sides; ++side) {
                const Vector3 low = point(line[i], side);
                const Vector3 lowNext = point(line[i], side + 1);
                const Vector3 high = point(line[i + 1], side);
                const Vector3 highNext = point(line[i + 1], side + 1);
                // On the axis both corners of an edge fall together, so the triangle with that
                // edge has no area and is left out. The line (1, 0), (0, 2) with 6 sides makes a
                // cone of 6 triangles, open below.
                if (line[i].x > 0) Triangle(low, high, lowNext, color);
                if (line[i + 1].x > 0) Triangle(lowNext, high, highNext, color);
            }
        }
        return *this;
    }

    Mesh& Make(std::string name) const {
        Mesh& mesh = Asset::Make<Mesh>(std::move(name));
        mesh.vertices = vertices_;
        mesh.colors = colors_;
        mesh.triangles = {triangles_};
        // Needs the vertices and triangles set above.
        mesh.RecalculateNormals();
        mesh.Apply();
        return mesh;
    }

private:
    Matrix4 place_{1};
    std::vector<Vector3> vertices_;
    std::vector<Color> colors_;
    std::vector<std::uint32_t> triangles_;
};

}  // namespace engine
