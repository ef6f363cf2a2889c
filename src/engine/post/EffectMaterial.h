#pragma once

#include "engine/asset/OwnedAsset.h"
#include "engine/draw/assets/Material.h"

namespace engine {

/// The material of an image effect, made at its first use.
class EffectMaterial : public OwnedAsset<Material> {
public:
    /// Returns the material with that shader, a new one when it had another. Null when there is no
    /// shader, or the device cannot run it or image effects at all.
    Material* With(Shader* shader);
};

}  // namespace engine
