#pragma once

#include <memory>

#include "engine/physics/Collider.h"

namespace engine {

/// The triangles of a mesh; rays meet only their front sides.
class MeshCollider final : public Collider {
public:
    Mesh* GetMesh() const { return mesh_.get(); }
    /// Takes the mesh as it was last applied. Set it again after a change.
    void SetMesh(Mesh* mesh);

protected:
    Bounds LocalBounds() const override;
    std::optional<Entry> Meet(const Ray& ray, float length) const override;
    bool Touches(const Corners& box) const override;

private:
    Handle<Mesh> mesh_;
    std::shared_ptr<const class TriangleTree> triangles_;  // shared by all colliders of the mesh
};

}  // namespace engine
