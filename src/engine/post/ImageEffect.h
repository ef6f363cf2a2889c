#pragma once

#include "engine/draw/assets/RenderTexture.h"
#include "engine/post/RenderTarget.h"
#include "engine/scene/Component.h"

namespace engine {

class Camera;

/// A second base for a component on a camera's object. While the component is enabled it is called
/// before each drawing of that camera, and may render other cameras.
class PreRenderHook {
public:
    virtual void OnPreRender(Camera& camera) = 0;

protected:
    ~PreRenderHook() = default;
};

/// A component on a camera's object that changes the finished image. The enabled ones run in the
/// order of adding, each on the result of the one before.
class ImageEffect : public Component {
public:
    /// Draws `source` into `destination`; `source` may be overwritten. Returns false when it has
    /// not filled `destination`: then the image goes on as it is. It may disable itself or
    /// deactivate its object.
    virtual bool OnRenderImage(RenderTexture& source, const RenderTarget& destination) = 0;

    /// False leaves it out of this frame. A camera with no effect left draws straight into its
    /// target.
    virtual bool HasWork() const { return true; }
    /// True while it keeps the image for later frames: then the camera draws even a frame that
    /// nobody sees.
    virtual bool KeepsImage() const { return false; }

protected:
    /// Has the camera on its object provide "_CameraDepthTexture", from the next drawing on.
    /// False when there is no camera or the device cannot.
    bool RequestDepth() const;
};

}  // namespace engine
