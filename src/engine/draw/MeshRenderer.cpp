#include "engine/draw/MeshRenderer.h"

#include "engine/draw/frame/DrawList.h"
#include "engine/scene/SceneObject.h"

namespace engine {

Mesh* MeshRenderer::GetMesh() const {
    if (!filter_) filter_ = Owner().Get<MeshFilter>();
    const MeshFilter* filter = filter_.get();
    return filter != nullptr ? filter->mesh.get() : nullptr;
}

Bounds MeshRenderer::WorldBounds() const {
    const Mesh* mesh = GetMesh();
    const Bounds box = mesh != nullptr ? mesh->GetBounds() : Bounds();
    return box.Transformed(GetTransform().LocalToWorld());
}

void MeshRenderer::Draw(DrawList& list) { AddParts(list, GetMesh()); }

}  // namespace engine
