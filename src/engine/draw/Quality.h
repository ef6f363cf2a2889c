#pragma once

#include "engine/base/Delegate.h"

namespace engine {

/// The quality level, and what it means for drawing. There is no other: the settings, the map and
/// the effects ask here. A change shows in the next frame.
class Quality {
public:
    static constexpr int kLow = 0;
    static constexpr int kMiddle = 1;
    static constexpr int kHigh = 2;

    struct Settings {
        /// One shadow map round the focus of `RenderSettings`.
        bool shadows;
        /// Light and fog per vertex, and one bone per vertex in coarse meshes.
        bool vertexLight;
        /// Without it, textures take the nearest mipmap.
        bool trilinear;
        /// Samples per pixel in the targets that the world is drawn into; 0 is one.
        int samples;
        /// The world is drawn at most this many pixels high, and stretched; 0 is no limit.
        int worldHeight;
        /// A coarse mesh is drawn while its error is below this part of the view's height.
        float meshError;
    };

    /// The recommended one until it is set. Other numbers count as the nearest level.
    static int Level();
    static void SetLevel(int level);
    /// Called by `SetLevel` when the level has changed.
    static Multicast<void()>& Changed();
    static Settings Current();
    /// Told after each frame how much it drew. While that is more than a phone draws with ease,
    /// as in a crowd, meshes grow coarser, slowly enough that nobody sees it.
    static void Follow(int triangles);

    /// The level to start with: low when the main processor has to draw, else middle until more is
    /// known about the machine. With the fixed clock no frame is late, and it is high.
    static int Recommended();
};

}  // namespace engine
