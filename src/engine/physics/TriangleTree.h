#pragma once

#include <BulletCollision/CollisionShapes/btBvhTriangleMeshShape.h>
#include <BulletCollision/CollisionShapes/btTriangleIndexVertexArray.h>

#include <memory>
#include <vector>

#include "engine/draw/assets/Mesh.h"

namespace engine {

/// A copy of a mesh's triangles in which those near a line or a place are found quickly.
class TriangleTree {
public:
    /// The one of that mesh; all its users share it. Null for a mesh without triangles.
    static std::shared_ptr<const TriangleTree> Of(const Mesh& mesh);

    explicit TriangleTree(const Mesh& mesh);

    const Bounds& Box() const { return box_; }
    const btBvhTriangleMeshShape& Shape() const { return *shape_; }

private:
    std::vector<Vector3> vertices_;
    std::vector<int> corners_;
    Bounds box_;
    btTriangleIndexVertexArray array_;  // points into the two above
    std::unique_ptr<btBvhTriangleMeshShape> shape_;
};

}  // namespace engine
