#include "render/post/FogEffect.h"

#include <glm/matrix.hpp>

#include "engine/draw/Camera.h"
#include "engine/post/Graphics.h"

namespace game {

void FogEffect::OnEnabled() {
    if (fogShader != nullptr) fogMat_.With(fogShader);
    RequestDepth();
}

bool FogEffect::OnRenderImage(engine::RenderTexture& source,
                              const engine::RenderTarget& destination) {
    // One that was added to a camera gets its shader only after it was enabled.
    engine::Material* material = fogMat_ ? fogMat_.get() : fogMat_.With(fogShader);
    if (material == nullptr || !RequestDepth()) return false;
    if (m_bIsEnableDistanceFog) {
        material->SetFloat("_FogStart", m_fFogStart);
        material->SetFloat("_FogEnd", m_fFogEnd);
    } else {
        const engine::Camera& camera = *engine::Camera::Current();
        material->SetMatrix("_InvViewProj",
                            glm::inverse(camera.Projection() * camera.WorldToCamera()));
        material->SetFloat("_FogHeight", m_fFogHeight);
        material->SetFloat("_FogDensity", m_fFogDensity);
    }
    material->SetFloat("_EnableDistanceFog", m_bIsEnableDistanceFog ? 1 : 0);
    material->SetColor("_FogColor", m_FogColor);
    material->SetFloat("_InvertYAxis", m_bIsInvertYAxis ? 1 : 0);
    return engine::Graphics::Blit(source, destination, *material);
}

}  // namespace game
