#include "render/post/RadialBlurBase.h"

#include <utility>

#include "core/time/DelayedTaskMgr.h"
#include "engine/post/Graphics.h"

namespace game {

void RadialBlurBase::OnCreated() {
    if (shader == nullptr) shader = engine::Shader::Find("QOMB/RadialBlur");
}

void RadialBlurBase::OnStarted() {
    if (material_.With(shader) == nullptr) SetEnabled(false);
}

void RadialBlurBase::OnDisabled() {
    material_.Reset();
    accumTexture_.Reset();
    ClearBlurTask();
}

void RadialBlurBase::Show(float seconds) {
    ClearBlurTask();
    SetEnabled(true);
    DelayTaskID = DelayedTaskMgr::Instance().AddTask(
        seconds, DelayedTaskMgr::OnExecute::To<&RadialBlurBase::OnTimeUp>(this), 0);
}

void RadialBlurBase::ClearBlurTask() {
    SetEnabled(false);
    if (DelayTaskID >= 0) DelayedTaskMgr::Instance().DelTask(std::exchange(DelayTaskID, -1));
}

void RadialBlurBase::OnTimeUp(int) {
    DelayTaskID = -1;
    SetEnabled(false);
}

engine::RenderTexture* RadialBlurBase::Accumulate(engine::RenderTexture& image,
                                                  float sampleDistance) {
    engine::Material* material = material_.With(shader);
    if (material == nullptr) return nullptr;
    if (!accumTexture_ || accumTexture_->IsLost() || accumTexture_->Width() != image.Width() ||
        accumTexture_->Height() != image.Height()) {
        // Without alpha, since a window may show it.
        accumTexture_.Make("radial blur", image.Width(), image.Height(), /*depthBits=*/0,
                           engine::TextureFormat::Rgb24);
        hasLastFrame_ = false;
    }
    if (!std::exchange(hasLastFrame_, !engine::Graphics::DryRun::IsOn()))
        engine::Graphics::Blit(image, *accumTexture_);
    material->SetFloat("_fSampleDist", sampleDistance);
    material->SetFloat("_fSampleStrength", SampleStrength);
    engine::Graphics::Blit(image, *accumTexture_, *material);
    return accumTexture_.get();
}

}  // namespace game
