#pragma once

#include <functional>
#include <vector>

#include "engine/post/ImageEffect.h"
#include "engine/post/TemporaryTexture.h"

namespace engine {

/// The image effects of one drawing of a camera.
class ImageEffectChain {
public:
    /// Takes the effects of that object that are enabled and have work.
    void Collect(const SceneObject& object);
    bool Empty() const { return effects_.empty(); }
    bool KeepsImage() const;

    /// Leads `image` through all effects into `target`, whatever they do: one that fails is logged
    /// and left out. `setGlobals` runs before each, since one may have rendered another camera.
    void Run(TemporaryTexture image, const RenderTarget& target,
             const std::function<void()>& setGlobals) const;

private:
    std::vector<Handle<ImageEffect>> effects_;
};

}  // namespace engine
