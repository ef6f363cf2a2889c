#pragma once

#include <vector>

#include "engine/draw/assets/Material.h"
#include "engine/draw/assets/RenderTexture.h"

namespace game {

/// Passes a scene's lightmaps through a correction shader when the scene loads. The loader adds a
/// slot for each lightmap, bakes it, and calls `Clear` after the last.
class LightmapCorrection {
public:
    /// The side of the slots that are added from now on.
    static inline int size = 1024;

    static int mapsCount() { return static_cast<int>(slots_.size()); }
    /// Adds slots up to that count; it takes none away.
    static void SetMapsCount(int count);
    /// Returns the first free slot with the corrected lightmap in it, which the caller owns from
    /// then on. Null when none is free.
    static engine::Texture* Bake(engine::Texture& lightmapTex, int bakeSize);
    /// Forgets the slots, and releases the render target.
    static void Clear();

private:
    struct Slot {
        engine::Handle<engine::Texture> texture;
        bool isUsed;
    };

    static inline std::vector<Slot> slots_;
    static inline engine::Handle<engine::Material> material_;
    static inline engine::Handle<engine::RenderTexture> target_;  // of the size of the first bake
};

}  // namespace game
