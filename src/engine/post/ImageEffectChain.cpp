/*
 * Passes a camera's image through a list of effects, each drawing from the latest result. Collect
 * has to fill the list before KeepsImage and Run can use it. Run checks each handle again, as an
 * effect may be gone or switched off since.
 */
#include "engine/post/ImageEffectChain.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "engine/post/Graphics.h"
#include "engine/scene/SceneObject.h"

namespace engine {

namespace {

bool Apply(ImageEffect& effect, RenderTexture& source, const RenderTarget& destination) {
    try {
        return effect.OnRenderImage(source, destination);
    } catch (const std::exception& e) {
        Log::Error(e.what(), &effect);
        // A caught exception counts as a refusal: Run goes on with the image it had.
        return false;
    }
}

}  // namespace

void ImageEffectChain::Collect(const SceneObject& object) {
    effects_.clear();
    for (const auto& component : object.Components()) {
        const auto* effect =
            component->IsActive() ? dynamic_cast<ImageEffect*>(component.get()) : nullptr;
        if (effect != nullptr && effect->HasWork()) effects_.emplace_back(effect);
    }
}

bool ImageEffectChain::KeepsImage() const {
    return std::ranges::any_of(effects_, [](const auto& effect) { return effect->KeepsImage(); });
}

void ImageEffectChain::Run(TemporaryTexture image, const RenderTarget& target,
                           const std::function<void()>& setGlobals) const {
    // An image smaller than the target is stretched by a plain copy: effects cost by the pixel.
    const bool isFullSize = image->Width() == target.width && image->Height() == target.height;
    for (const Handle<ImageEffect>& effect : effects_) {
        if (!effect || !effect->IsActive()) continue;
        setGlobals();
        // With three working effects and a full-size image, the first two draw into pooled
        // textures and the third straight into the target. If that last one is skipped or fails,
        // the blit below fills the target.
        if (isFullSize && &effect == &effects_.back()) {
            if (Apply(*effect, *image, target)) return;
        } else if (TemporaryTexture next = TemporaryTexture::Like(*image);
                   Apply(*effect, *image, *next)) {
            // The assignment also sends the old image back to the pool.
            image = std::move(next);
        }
    }
    Graphics::Blit(*image, target);
}

}  // namespace engine
