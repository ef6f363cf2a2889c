#pragma once

#include "engine/draw/assets/Material.h"
#include "engine/scene/Component.h"

namespace engine {

/// Gives the camera on its object another sky than that of `RenderSettings`.
class Skybox final : public Component {
public:
    Handle<Material> material;
};

}  // namespace engine
