#pragma once

#include <cstdint>
#include <memory>
#include <span>
#include <string_view>
#include <vector>

#include "engine/asset/Asset.h"
#include "engine/base/Math.h"
#include "engine/base/SharedBytes.h"
#include "engine/draw/assets/GlName.h"

namespace engine {

class ImageFile;

/// Alpha8 is drawn as white with that alpha. HalfFloat and Depth are for render textures alone.
enum class TextureFormat { Rgba32, Rgb24, Rgb565, Alpha8, HalfFloat, Depth };
enum class TextureWrap { Repeat, Clamp };
enum class TextureFilter { Nearest, Linear, Trilinear };

/// An image for drawing. Row 0 is the bottom one. One that is too large for the graphics processor
/// is drawn from a smaller copy. Pixels that were set reach the graphics memory with the first
/// drawing after `Apply`, and are kept, for the next drawing context. Those of an image file go
/// when they are there, and are decoded again for whoever reads them.
class Texture : public Asset {
public:
    /// Clear black. With mipmaps it is drawn smoothly from far away.
    Texture(int width, int height, TextureFormat format = TextureFormat::Rgba32,
            bool mipmaps = false);
    ~Texture() override;

    /// From the bytes of a PNG or JPEG file; null, with a log line, when they are neither. Another
    /// thread decodes them until they are needed, unless the `pixels` are known already.
    static Texture* FromImage(std::string_view name, const SharedBytes& file,
                              const SharedBytes& pixels = {});
    /// Takes the size and pixels of an image file, and applies them. False, with a log line, when
    /// it is none.
    bool LoadImage(const SharedBytes& bytes);

    int Width() const { return width_; }
    int Height() const { return height_; }
    TextureFormat Format() const { return format_; }

    /// Beyond the edges as it is drawn there: repeated or clamped.
    Color GetPixel(int x, int y) const;
    void SetPixel(int x, int y, const Color& color);
    /// The colour between pixels; u and v from 0 to 1.
    Color GetPixelBilinear(float u, float v) const;
    /// All pixels, row by row from the bottom.
    std::span<const std::uint8_t> Pixels() const;
    /// In the form of `Pixels`.
    void SetPixels(std::span<const std::uint8_t> pixels);
    /// Four for red, green, blue and alpha; one where only alpha is kept.
    std::size_t PixelBytes() const;
    void Apply();

    void SetWrap(TextureWrap wrap);
    void SetFilter(TextureFilter filter);

    /// Makes it the texture of that unit of the drawing context, uploading first where needed.
    /// False when there is nothing to draw with.
    bool Bind(int unit);

protected:
    /// `hasPixels` is false for an image that is drawn into.
    Texture(int width, int height, TextureFormat format, bool mipmaps, bool hasPixels);

    bool HasMipmaps() const { return mipmaps_; }
    /// `Upload` runs before the next drawing with it.
    void MarkChanged() { applied_ = {0, height_}; }
    /// Sends what has changed, or with `isNew` everything, to the texture that is bound. False when
    /// there is nothing to send.
    virtual bool Upload(bool isNew);

    std::vector<std::uint8_t> pixels_;  // empty while it has those of an image file, or none
    GlName gl_{GlName::Kind::Texture};

private:
    struct Rows {
        int begin = 0;
        int end = 0;

        bool Empty() const { return begin == end; }
        void Include(const Rows& other);
    };

    void Take(std::unique_ptr<ImageFile> image);
    void UploadRows(const Rows& rows, bool isNew) const;
    void UploadReduced(int largestSide, bool isNew) const;
    const std::uint8_t* At(int x, int y) const;
    std::span<std::uint8_t> OwnPixels();
    void SetSampling() const;

    mutable std::unique_ptr<ImageFile> image_;  // whose pixels it has, until one is changed
    int width_;
    int height_;
    TextureFormat format_;
    bool mipmaps_;
    TextureWrap wrap_ = TextureWrap::Repeat;
    TextureFilter filter_;
    bool samplingChanged_ = false;
    int sampledAtLevel_ = -1;  // of the quality
    Rows changed_;             // since the last `Apply`
    Rows applied_;             // waiting for the next drawing
};

}  // namespace engine
