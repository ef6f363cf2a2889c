#include "render/post/FastBloomEffect.h"

#include "core/frame/Coroutine_Runner.h"
#include "data/player/PlayerInfoMgr.h"
#include "engine/draw/Light.h"
#include "engine/post/Graphics.h"
#include "engine/post/TemporaryTexture.h"

namespace game {

using engine::Graphics;
using engine::TemporaryTexture;

namespace {

enum Pass { kBrightParts = 0, kBlur = 1, kCompose = 2 };

engine::Light* PlayerLight() {
    const engine::SceneObject* player = PlayerInfoMgr::Instance().mPlayer();
    return player != nullptr ? player->GetInChildren<engine::Light>() : nullptr;
}

}  // namespace

void FastBloomEffect::OnStarted() {
    // Not on the camera's object, which large windows switch off.
    if (auto* runner = Coroutine_Runner::Instance.get()) {
        runner->StartRoutine(DrivePlayerLight(this));
    }
}

engine::Routine FastBloomEffect::DrivePlayerLight(engine::Handle<FastBloomEffect> bloom) {
    while (true) {
        co_await engine::Wait::Seconds(0.1f);
        if (!bloom) co_return;
        if (engine::Light* light = PlayerLight()) {
            light->intensity = bloom->Enabled() ? bloom->lightIntensity1 : bloom->lightIntensity0;
        }
    }
}

bool FastBloomEffect::OnRenderImage(engine::RenderTexture& source,
                                    const engine::RenderTarget& destination) {
    engine::Material* material = material_.With(bloomShader);
    if (material == nullptr) return false;
    const int shift = downSample & 31;
    const TemporaryTexture spare(source.Width() >> shift, source.Height() >> shift,
                                 source.Format());
    const TemporaryTexture glow = TemporaryTexture::Like(*spare);
    Graphics::Blit(source, *spare);
    material->SetColor("_colorThreshold", colorThreshold);
    Graphics::Blit(*spare, *glow, *material, kBrightParts);
    material->SetVector("_offsets", {0, samplerScale, 0, 0});
    Graphics::Blit(*glow, *spare, *material, kBlur);
    material->SetVector("_offsets", {samplerScale, 0, 0, 0});
    Graphics::Blit(*spare, *glow, *material, kBlur);
    if (isShowDebugBlurTex) return Graphics::Blit(*glow, destination);

    material->SetTexture("_BlurTex", glow.get());
    material->SetColor("_bloomColor", bloomColor);
    material->SetFloat("_bloomFactor", bloomFactor);
    material->SetFloat("_originalFactor", originalFactor);
    return Graphics::Blit(source, destination, *material, kCompose);
}

}  // namespace game
