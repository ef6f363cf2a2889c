#pragma once

#include "engine/draw/MeshRenderer.h"

namespace game {

// What `Water` and `Ripple` share.

/// Makes `mesh` a flat square of `segments` by `segments` cells around the origin, facing up.
void BuildWaterGrid(engine::Mesh& mesh, int segments, float size);

/// Shows `mesh` on the water layer, with no shadows cast or received.
engine::MeshRenderer& AddWaterRenderer(engine::SceneObject& object, engine::Mesh& mesh);

}  // namespace game
