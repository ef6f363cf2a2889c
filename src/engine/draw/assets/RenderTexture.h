#pragma once

#include "engine/draw/assets/Texture.h"

namespace engine {

/// Where the samples of a pixel are until they are averaged.
enum class Sampling {
    InMemory,
    /// In the graphics processor alone, where it can: only the image goes to memory. Whoever draws
    /// clears the texture first, binds no other target before the end, and never reads the depth.
    OnChip,
};

/// A texture that cameras draw into. One with a depth buffer has edges as smooth as the quality
/// says. The format `Depth` has no colours: shaders read its depth, 0 to 1, from the red channel.
/// Mipmaps are made anew when it is first drawn with after a drawing into it.
class RenderTexture final : public Texture {
public:
    RenderTexture(int width, int height, int depthBits = 24,
                  TextureFormat format = TextureFormat::Rgba32, bool mipmaps = false);

    int DepthBits() const { return depthBits_; }
    /// True when the image went with the drawing context that it was drawn in.
    bool IsLost() const;

    /// Makes it the target of drawing calls, over its whole size.
    void BindTarget();
    /// Ends the drawing: from here on the texture shows it.
    void Finish();
    /// Into a `Depth` texture of the same size. This one needs 24 bits of depth.
    void CopyDepthTo(RenderTexture& depth);

    /// After `Finish`: from here on only the image counts, and what is drawn goes over it without
    /// depth and with rough edges. Phones then never write the rest to memory.
    void KeepImageOnly();
    bool HasImageOnly() const { return hasImageOnly_; }
    /// Depth and smooth edges again. What the next drawing does not clear is undefined.
    void StartAnew() { hasImageOnly_ = false; }

    /// Copies what was drawn into the readable pixels.
    void ReadBack();

    /// From a pool, with linear filtering and undefined contents. `TemporaryTexture` gives it back
    /// by itself.
    static RenderTexture& Borrow(int width, int height, int depthBits = 0,
                                 TextureFormat format = TextureFormat::Rgba32,
                                 Sampling sampling = Sampling::InMemory);
    static void Return(RenderTexture& texture);
    /// Destroys what nobody has borrowed for some frames. Once per frame.
    static void TrimPool();

private:
    bool Upload(bool isNew) override;
    void MakeBuffers();

    int depthBits_;
    int drawnContext_;  // of the window, when it was last a target
    bool hasImageOnly_ = false;
    Sampling sampling_ = Sampling::InMemory;
    int samples_ = 0;       // in memory
    int askedSamples_ = 0;  // by the quality, when the buffers were made
    GlName framebuffer_{GlName::Kind::Framebuffer};
    GlName depth_{GlName::Kind::Renderbuffer};
    // Only with more than one sample for each pixel: what is drawn before it is averaged.
    GlName smoothFramebuffer_{GlName::Kind::Framebuffer};
    GlName smoothColor_{GlName::Kind::Renderbuffer};
};

}  // namespace engine
