/*
 * Lets an effect ask the camera on its object for a depth texture.
 */
#include "engine/post/ImageEffect.h"

#include "engine/draw/Camera.h"
#include "engine/post/Graphics.h"
#include "engine/scene/SceneObject.h"

namespace engine {

bool ImageEffect::RequestDepth() const {
    Camera* camera = Owner().Get<Camera>();
    if (camera == nullptr) return false;
    // Set even on a device without depth targets; only the result tells the caller.
    camera->depthTextureMode = DepthTextureMode::Depth;
    return Graphics::Features().depthTargets;
}

}  // namespace engine
