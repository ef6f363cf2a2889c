#include "render/post/FastSwitchRadialBlur.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "engine/post/Graphics.h"
#include "ui/framework/windows/UIRootManager.h"

namespace game {

namespace {

engine::RawImage* LoadingImage() {
    const engine::Transform& layer = UIRootManager::Instance().LoadUI().GetTransform();
    const engine::Transform* window = layer.FindChild("LoadWindowUI(Clone)");
    return window != nullptr ? window->Owner().Get<engine::RawImage>() : nullptr;
}

}  // namespace

void FastSwitchRadialBlur::OnDisabled() {
    tempSource_ = {};
    RadialBlurBase::OnDisabled();
}

bool FastSwitchRadialBlur::OnRenderImage(engine::RenderTexture& source,
                                         const engine::RenderTarget&) {
    engine::RawImage* image = LoadingImage();
    if (image == nullptr) {
        ClearBlurTask();
        return false;
    }
    if (!isFirstScreen()) {
        tempSource_ = {source.Width(), source.Height()};
        engine::Graphics::Blit(source, *tempSource_);
        lastSampleDist = SampleDistMin;
    }
    lastSampleDist =
        std::min(SampleDistMax, lastSampleDist + engine::Time::Frame() * SampleDistStep);
    if (engine::RenderTexture* blurred = Accumulate(*tempSource_, lastSampleDist)) {
        image->SetTexture(blurred);
        image->SetUvRect({0, 0, 1, 1});  // the window crops its own images
        image->SetEnabled(true);
    }
    return false;  // the camera's own image goes on as it is, behind the loading window
}

}  // namespace game
