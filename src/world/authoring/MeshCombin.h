#pragma once

#include "engine/base/Math.h"
#include "engine/draw/assets/Mesh.h"
#include "engine/scene/Component.h"

namespace game {

/// Merges meshes into one on its own object, with a part and a material for each. The first is the
/// object's own, or its first child's when it has neither filter nor renderer; those of the
/// children from the second one on follow.
class MeshCombin final : public engine::Component {
public:
    /// Leaves the object as it is when there is no mesh. The children stay.
    void Combin();
    void OnDestroyed() override { engine::DestroyNow(mesh_.get()); }

    /// Set once the object's own filter has taken part; from then on the third texture coordinates
    /// are the meshes' own, and no longer copies of the second.
    bool rootChanged = false;

private:
    void Append(engine::Mesh& combined, const engine::Mesh& part,
                const engine::Transform& place) const;

    engine::Handle<engine::Mesh> mesh_;  // its own; the next combination may read it
};

class MeshUtils {
public:
    /// Returns left, bottom, width and height of the rectangle round the second texture coordinates
    /// and the origin.
    static engine::Vector4 CalculaMesUV2Rect(const engine::Mesh& mesh);
};

}  // namespace game
