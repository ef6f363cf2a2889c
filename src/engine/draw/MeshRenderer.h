#pragma once

#include "engine/draw/Renderer.h"

namespace engine {

/// The mesh that the renderer on the same object draws.
class MeshFilter final : public Component {
public:
    Handle<Mesh> mesh;
};

class MeshRenderer final : public Renderer {
public:
    Bounds WorldBounds() const override;
    Mesh* GetMesh() const override;

protected:
    void Draw(DrawList& list) override;

private:
    mutable Handle<MeshFilter> filter_;  // once it was found
};

}  // namespace engine
