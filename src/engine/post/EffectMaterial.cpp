/*
 * Makes the material on demand, remakes it when the shader changes and drops it when the effect
 * cannot run.
 */
#include "engine/post/EffectMaterial.h"

#include "engine/post/Graphics.h"

namespace engine {

Material* EffectMaterial::With(Shader* shader) {
    if (shader == nullptr || !Graphics::Features().imageEffects || !shader->IsSupported()) {
        Reset();
    } else if (!*this || get()->GetShader() != shader) {
        Make(shader->Name(), shader);
    }
    return get();
}

}  // namespace engine
