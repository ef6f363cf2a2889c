#pragma once

#include "engine/draw/frame/DrawList.h"

namespace engine {

/// The drawing step of the frame: all cameras, and what follows from what they saw.
class Drawing {
public:
    /// Draws all cameras, in the order of their depths.
    static void RunFrame();
    /// What the last frame sent to the graphics processor.
    static const DrawList::Counts& LastCounts();
    /// Has the next frame compile the shaders of every renderer that exists, of loaded templates
    /// too, and upload their meshes and textures. A first draw can take 90 ms: call it behind the
    /// loading window, once the scene's camera, lights and fog are in place.
    static void WarmUp();
};

}  // namespace engine
