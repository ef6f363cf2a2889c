#pragma once

#include "engine/post/RenderTarget.h"

namespace engine {

class ComputeBuffer;
class Material;
class Texture;

/// What the device can do beyond drawing a scene.
struct GraphicsFeatures {
    bool imageEffects = false;
    bool halfFloatTargets = false;
    bool depthTargets = false;
    /// Storage buffers in vertex and fragment shaders, and indirect draw calls.
    bool compute = false;
    /// Vertex arrays keep the format of their values apart from the buffers with them.
    bool vertexBindings = false;
    /// Shaders compute with half floats where they are declared `mediump`. Software renderers take
    /// several times as long for that.
    bool halfFloats = false;
    /// The longest side of a texture. Larger images are drawn from a smaller copy.
    int largestTexture = 16384;
};

/// Immediate drawing, for image effects. The calls that return false have drawn nothing: the
/// shader, its pass or one of its textures is missing or cannot be used.
class Graphics {
public:
    static constexpr int kAllPasses = -1;

    /// Nothing without a window.
    static const GraphicsFeatures& Features();
    /// Pretends another device until the window closes. For tests.
    static void OverrideFeatures(const GraphicsFeatures& features);

    /// Stretches `source` over `destination`.
    static bool Blit(Texture& source, const RenderTarget& destination);
    /// The same through a pass of the material, whose "_MainTex" is `source`. The two may be one
    /// texture when the pass does not read it.
    static bool Blit(Texture& source, const RenderTarget& destination, Material& material,
                     int pass = kAllPasses);
    static void Clear(const RenderTarget& target, const Color& color);
    /// Copies what `source` shows so far, the window too.
    static void Grab(const RenderTarget& source, const RenderTarget& destination);

    /// A blit whose pass appends to `buffer`, which is emptied first. Storage block 0 is the
    /// buffer.
    static bool BlitAppending(Texture& source, const RenderTarget& destination, Material& material,
                              int pass, ComputeBuffer& buffer);
    /// Copies the count of an append buffer into the first word of `arguments`.
    static void CopyCount(ComputeBuffer& appended, ComputeBuffer& arguments);
    /// Draws as many points as `arguments` says. Storage block 0 is `points`.
    static bool DrawPoints(const RenderTarget& destination, Material& material, int pass,
                           ComputeBuffer& points, ComputeBuffer& arguments);

    /// While the innermost one is on, the calls above draw nothing and return true: effects take
    /// their step in frames that nobody sees.
    class DryRun {
    public:
        explicit DryRun(bool on);
        ~DryRun();
        static bool IsOn();
        DryRun(const DryRun&) = delete;
        DryRun& operator=(const DryRun&) = delete;

    private:
        bool outer_;
    };
};

}  // namespace engine
