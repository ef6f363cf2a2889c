#pragma once

#include "engine/post/ImageEffect.h"
#include "engine/post/TemporaryTexture.h"

namespace game {

/// Shows the world, small and so blurred, behind full-screen windows. Below high quality it takes
/// one frame and then deactivates the camera's object, so that the world costs nothing meanwhile.
class CameraCapture final : public engine::ImageEffect {
public:
    /// Whether the world goes on being drawn and captured: at high quality.
    bool everyFrame() const;
    void ReleaseRenderTexture();
    /// Takes the image once more where a lost drawing context has taken it along.
    void RestoreImage();

    void OnStarted() override;
    bool KeepsImage() const override { return !everyFrame(); }
    bool OnRenderImage(engine::RenderTexture& source,
                       const engine::RenderTarget& destination) override;

private:
    engine::TemporaryTexture cache_;
};

}  // namespace game
