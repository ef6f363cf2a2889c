#include "render/post/CameraCapture.h"

#include "data/settings/SystemSetting.h"
#include "engine/post/Graphics.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

using engine::Graphics;
using engine::TemporaryTexture;

namespace {

constexpr int kHalvings = 4;  // to a sixteenth

}  // namespace

bool CameraCapture::everyFrame() const {
    return SystemSetting::quality() == SystemSetting::QualitySetting::HIGH;
}

void CameraCapture::ReleaseRenderTexture() {
    // The pool may hand it out again.
    engine::RawImage* image = cache_ ? UIRootManager::Instance().CaptureImage() : nullptr;
    if (image != nullptr && image->GetTexture() == cache_.get()) image->SetTexture(nullptr);
    cache_ = {};
}

void CameraCapture::RestoreImage() {
    if (!cache_ || !cache_->IsLost()) return;
    SetEnabled(true);
    Owner().SetActive(true);
}

void CameraCapture::OnStarted() {
    if (!Graphics::Features().imageEffects) SetEnabled(false);
}

bool CameraCapture::OnRenderImage(engine::RenderTexture& source, const engine::RenderTarget&) {
    engine::RawImage* image = UIRootManager::Instance().CaptureImage();
    if (image == nullptr || !Graphics::Features().imageEffects) {
        SetEnabled(false);
        return false;
    }
    const TemporaryTexture small = TemporaryTexture::Reduced(source, kHalvings);
    // Without alpha, or the image would be as transparent as the camera's background.
    if (!cache_) cache_ = {small->Width(), small->Height(), engine::TextureFormat::Rgb24};
    Graphics::Blit(*small, *cache_);
    image->SetTexture(cache_.get());
    if (!everyFrame()) {
        SetEnabled(false);
        Owner().SetActive(false);
    }
    return false;  // the image appears a frame later: this one still shows the world itself
}

}  // namespace game
