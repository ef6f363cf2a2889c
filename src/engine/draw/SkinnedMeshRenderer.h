#pragma once

#include <vector>

#include "engine/draw/Renderer.h"
#include "engine/scene/Transform.h"

namespace engine {

/// A mesh that bones move. The bones are transforms, in the order of the mesh's bind poses.
class SkinnedMeshRenderer final : public Renderer {
public:
    Handle<Mesh> mesh;
    std::vector<Handle<Transform>> bones;
    /// The one that carries the body; without it, this object does.
    Handle<Transform> rootBone;

    /// The box of the pose of rest, carried by the root bone and with room for moving limbs.
    Bounds WorldBounds() const override;
    Mesh* GetMesh() const override { return mesh.get(); }
    /// The mesh as it stands now, in the space of this object.
    void BakeMesh(Mesh& into) const;

protected:
    void Draw(DrawList& list) override;

private:
    /// From the pose of rest into the world.
    Matrix4 BoneToWorld(std::size_t bone) const;
};

}  // namespace engine
