#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/base/Math.h"

namespace engine {

enum class TextureFormat { Rgba32, Rgb24, Rgb565, Alpha8, HalfFloat };
enum class TextureWrap { Repeat, Clamp };
enum class TextureFilter { Nearest, Linear, Trilinear };

/// A picture for drawing. Row 0 is the bottom one. Pixels that were set reach the graphics memory
/// with `Apply`; a texture that keeps its pixels can be read back.
class Texture : public Asset {
public:
    Texture(int width, int height, TextureFormat format = TextureFormat::Rgba32,
            bool mipmaps = false);
    ~Texture() override;

    /// From the bytes of a PNG or JPEG file; null, with a log line, when they are neither.
    static Texture* FromPicture(std::string_view name, std::span<const char> bytes,
                                bool mipmaps = true);
    /// Takes the size and pixels of a picture file. False, with a log line, when it is none.
    bool LoadPicture(std::span<const char> bytes);

    int Width() const { return width_; }
    int Height() const { return height_; }
    TextureFormat Format() const { return format_; }

    Color GetPixel(int x, int y) const;
    void SetPixel(int x, int y, const Color& color);
    /// The colour between pixels; u and v from 0 to 1.
    Color GetPixelBilinear(float u, float v) const;
    /// All pixels, four bytes each, row by row from the bottom.
    std::span<const std::uint8_t> Pixels() const { return pixels_; }
    void SetPixels(std::span<const std::uint8_t> rgba);
    /// With `drop` the pixels are freed afterwards and cannot be read any more.
    void Apply(bool drop = false);

    void SetWrap(TextureWrap wrap);
    void SetFilter(TextureFilter filter);

    /// The name in the drawing context, uploading first where needed. 0 when there is nothing.
    unsigned GlName();

protected:
    int width_;
    int height_;
    TextureFormat format_;
    bool mipmaps_;
    bool stale_ = true;  // pixels wait for their upload
    TextureWrap wrap_ = TextureWrap::Repeat;
    TextureFilter filter_ = TextureFilter::Linear;
    std::vector<std::uint8_t> pixels_;
    unsigned glName_ = 0;
};

/// A texture that cameras draw into.
class RenderTexture final : public Texture {
public:
    RenderTexture(int width, int height, int depthBits = 24,
                  TextureFormat format = TextureFormat::Rgba32);
    ~RenderTexture() override;

    int DepthBits() const { return depthBits_; }
    /// Copies what was drawn into the readable pixels.
    void ReadBack();
    unsigned GlFramebuffer();

    /// From a pool, for the length of a frame or two; give it back.
    static RenderTexture& Borrow(int width, int height, int depthBits = 0,
                                 TextureFormat format = TextureFormat::Rgba32);
    static void Return(RenderTexture& texture);

private:
    int depthBits_;
    unsigned glFramebuffer_ = 0;
    unsigned glDepth_ = 0;
};

}  // namespace engine
