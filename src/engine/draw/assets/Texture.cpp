/*
 * Keeps an image readable and sends it to the graphics processor when it is bound. The pixels are
 * either in `pixels_` or in an `ImageFile` that decodes them on demand; the first change copies
 * them into `pixels_` and lets the file go. Changed rows gather in `changed_`, `Apply` moves them
 * to `applied_`, and the next `Bind` sends those, or everything if the texture is new. Wrapping
 * and filtering are also just noted, and set in `Bind`. `Bind` works through the virtual `Upload`,
 * which a texture without pixels to send can replace.
 */
#include "engine/draw/assets/Texture.h"

#include <GLES3/gl32.h>
#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <cstddef>
#include <limits>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>

#include "engine/base/ByteReader.h"
#include "engine/base/Log.h"
#include "engine/draw/Quality.h"
#include "engine/draw/assets/ImageFile.h"
#include "engine/post/Graphics.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

// Rounds to the nearest step, so 0.5 becomes 128.
std::uint8_t Byte(float value) {
    return static_cast<std::uint8_t>(std::lround(std::clamp(value, 0.0f, 1.0f) * 255));
}

int Wrapped(int index, int size, TextureWrap wrap) {
    if (wrap == TextureWrap::Clamp) return std::clamp(index, 0, size - 1);
    // The remainder of a negative number is negative in C++, hence the second step: with size 4,
    // index -1 gives 3 and index 5 gives 1.
    return (index % size + size) % size;
}

// The format in graphics memory, the format of the bytes handed over, and how many of those bytes
// make a pixel.
struct Layout {
    GLint stored;
    GLenum given;
    std::size_t channels;
};

Layout LayoutOf(TextureFormat format) {
    switch (format) {
        case TextureFormat::Rgb24:
            return {GL_RGB8, GL_RGB, 3};
        // Handed over as three full bytes; the driver reduces them to 5, 6 and 5 bits.
        case TextureFormat::Rgb565:
            return {GL_RGB565, GL_RGB, 3};
        case TextureFormat::Alpha8:
            return {GL_R8, GL_RED, 1};
        default:
            return {GL_RGBA8, GL_RGBA, 4};
    }
}

/// The channels that the format keeps; valid until the next call.
const std::uint8_t* Pack(std::span<const std::uint8_t> rgba, std::size_t pixelBytes,
                         std::size_t channels) {
    static auto& packed = *new std::vector<std::uint8_t>;
    // Nothing to leave out, so the caller's own memory is handed on without a copy.
    if (channels == pixelBytes) return rgba.data();
    packed.resize(rgba.size() / 4 * channels);
    std::uint8_t* to = packed.data();
    for (std::size_t i = 0; i < rgba.size(); i += 4, to += channels) {
        // From here on a pixel has four bytes. A single channel is taken from the fourth, alpha;
        // three are the first ones, so two pixels of 8 bytes become 6.
        std::copy_n(&rgba[channels == 1 ? i + 3 : i], channels, to);
    }
    return packed.data();
}

/// Half as wide and high: each pixel is the mean of up to four.
std::vector<std::uint8_t> Halved(std::span<const std::uint8_t> pixels, int width, int height) {
    const std::size_t channels =
        pixels.size() / static_cast<std::size_t>(width) / static_cast<std::size_t>(height);
    std::vector<std::uint8_t> half;
    half.reserve(pixels.size() / 4 + 1);
    for (int y = 0; y < std::max(height / 2, 1); ++y) {
        for (int x = 0; x < std::max(width / 2, 1); ++x) {
            const auto at = [&](int right, int up) {
                const int index =
                    std::min(2 * y + up, height - 1) * width + std::min(2 * x + right, width - 1);
                return &pixels[static_cast<std::size_t>(index) * channels];
            };
            const std::uint8_t* corners[] = {at(0, 0), at(1, 0), at(0, 1), at(1, 1)};
            for (std::size_t i = 0; i < channels; ++i) {
                const int sum = corners[0][i] + corners[1][i] + corners[2][i] + corners[3][i];
                // Adding 2 rounds to the nearest value: a sum of 10 gives 3, not 2.
                half.push_back(static_cast<std::uint8_t>((sum + 2) / 4));
            }
        }
    }
    return half;
}

}  // namespace

Texture::Texture(int width, int height, TextureFormat format, bool mipmaps)
    : Texture(width, height, format, mipmaps, /*hasPixels=*/true) {}

// Sides are at least 1, so that `PixelBytes` and `Wrapped` do not divide by zero.
Texture::Texture(int width, int height, TextureFormat format, bool mipmaps, bool hasPixels)
    : width_(std::max(width, 1)),
      height_(std::max(height, 1)),
      format_(format),
      mipmaps_(mipmaps),
      filter_(mipmaps ? TextureFilter::Trilinear : TextureFilter::Linear) {
    constexpr int kLongestSide = 16384;  // what the largest graphics processors take
    if (std::max(width, height) > kLongestSide) {
        throw std::length_error(fmt::format("a texture of {} x {} is too large", width, height));
    }
    if (!hasPixels) return;
    // `PixelBytes` is worked out from this size, so it has to stay one or four bytes for each
    // pixel.
    pixels_.resize(static_cast<std::size_t>(width_) * static_cast<std::size_t>(height_) *
                   (format == TextureFormat::Alpha8 ? 1 : 4));
}

// Defined here because `ImageFile` is incomplete in the header, and the `unique_ptr` needs the
// whole type to delete it.
Texture::~Texture() = default;

Texture* Texture::FromImage(std::string_view name, const SharedBytes& file,
                            const SharedBytes& pixels) {
    // The size is a placeholder until `Take`. The texture exists before the file is read, so that
    // an error can be logged with it; it is then destroyed.
    Texture& texture =
        Make<Texture>(std::string(name), 1, 1, TextureFormat::Rgba32, /*mipmaps=*/true);
    try {
        texture.Take(std::make_unique<ImageFile>(file, pixels));
        if (Window::Context() != 0) texture.image_->DecodeAhead();
        return &texture;
    } catch (const DataError& e) {
        Log::Error(fmt::format("cannot read the image: {}", e.what()), &texture);
        DestroyNow(&texture);
        return nullptr;
    }
}

bool Texture::LoadImage(const SharedBytes& bytes) {
    try {
        auto image = std::make_unique<ImageFile>(bytes);
        // Comes before `Take`, so that a failure leaves the present image as it was.
        image->Pixels();  // a damaged file is refused now
        Take(std::move(image));
        return true;
    } catch (const DataError& e) {
        Log::Error(fmt::format("cannot read the image: {}", e.what()), this);
        return false;
    }
}

// The row marks belong to the old image and are cleared. Without its graphics texture the next
// `Bind` counts it as new and sends everything, so no `Apply` is needed.
void Texture::Take(std::unique_ptr<ImageFile> image) {
    width_ = image->Width();
    height_ = image->Height();
    image_ = std::move(image);
    // A fresh vector gives the memory back, which `clear` would not. `OwnPixels` also relies on it
    // being empty while a file supplies the pixels.
    pixels_ = std::vector<std::uint8_t>();
    changed_ = applied_ = {};
    gl_.Free();  // it has another size
}

// The result is a view, to be used before the pixels are changed or dropped. A file that cannot be
// decoded is let go, so the error is logged once and later calls return nothing.
std::span<const std::uint8_t> Texture::Pixels() const {
    if (!image_) return pixels_;
    try {
        return image_->Pixels();
    } catch (const DataError& e) {
        Log::Error(fmt::format("cannot read the image: {}", e.what()), this);
        image_.reset();
        return {};
    }
}

std::size_t Texture::PixelBytes() const {
    if (image_) return 4;
    return pixels_.size() / (static_cast<std::size_t>(width_) * static_cast<std::size_t>(height_));
}

// Copies before the file is let go, as the view may point into it. The result is empty when there
// are no pixels at all, which callers must check.
std::span<std::uint8_t> Texture::OwnPixels() {
    if (pixels_.empty()) {
        const auto shared = Pixels();
        pixels_.assign(shared.begin(), shared.end());
        image_.reset();
    }
    return pixels_;
}

const std::uint8_t* Texture::At(int x, int y) const {
    const auto pixels = Pixels();
    if (pixels.empty()) return nullptr;
    // Wraps in the same way as the drawing does, so any coordinates are valid here.
    const int index = Wrapped(y, height_, wrap_) * width_ + Wrapped(x, width_, wrap_);
    return &pixels[static_cast<std::size_t>(index) * PixelBytes()];
}

Color Texture::GetPixel(int x, int y) const {
    const std::uint8_t* pixel = At(x, y);
    if (pixel == nullptr) return {0, 0, 0, 0};
    const auto part = [&](int i) { return static_cast<float>(pixel[i]) / 255; };
    if (PixelBytes() == 1) return {1, 1, 1, part(0)};
    return {part(0), part(1), part(2), part(3)};
}

void Texture::SetPixel(int x, int y, const Color& color) {
    // Unlike reading, writing outside the image does nothing.
    if (x < 0 || x >= width_ || y < 0 || y >= height_) return;
    const auto pixels = OwnPixels();
    if (pixels.empty()) return;
    changed_.Include({y, y + 1});
    // Asked for after `OwnPixels`, which may have switched from the file to the texture's own
    // bytes.
    const std::size_t size = PixelBytes();
    std::uint8_t* pixel = &pixels[static_cast<std::size_t>(y * width_ + x) * size];
    if (size == 1) {
        *pixel = Byte(color.a);
        return;
    }
    // Formats without alpha keep 255, so that reading a pixel gives what is drawn.
    const bool hasAlpha = format_ != TextureFormat::Rgb24 && format_ != TextureFormat::Rgb565;
    pixel[0] = Byte(color.r);
    pixel[1] = Byte(color.g);
    pixel[2] = Byte(color.b);
    pixel[3] = hasAlpha ? Byte(color.a) : 255;
}

Color Texture::GetPixelBilinear(float u, float v) const {
    // Pixel centres lie at halves: with a width of 4, u = 0.5 gives x = 1.5, an even mix of pixels
    // 1 and 2. At u = 0 the left one is -1, which `GetPixel` wraps.
    const float x = u * static_cast<float>(width_) - 0.5f;
    const float y = v * static_cast<float>(height_) - 0.5f;
    constexpr int kLast = std::numeric_limits<int>::max() - 1;  // has a neighbour
    const int left = std::min(ToInt(std::floor(x)), kLast);
    const int bottom = std::min(ToInt(std::floor(y)), kLast);
    const auto mix = [](const Color& a, const Color& b, float t) {
        return Color{Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
    };
    const auto row = [&](int at) {
        return mix(GetPixel(left, at), GetPixel(left + 1, at), x - static_cast<float>(left));
    };
    return mix(row(bottom), row(bottom + 1), y - static_cast<float>(bottom));
}

void Texture::SetPixels(std::span<const std::uint8_t> pixels) {
    const auto own = OwnPixels();
    if (own.empty()) return;
    // Fewer pixels replace just the first rows, and surplus ones are ignored.
    std::copy_n(pixels.begin(), std::min(pixels.size(), own.size()), own.begin());
    changed_ = {0, height_};
}

void Texture::Apply() {
    // Joined rather than assigned, so that a second `Apply` before the next drawing keeps the rows
    // of the first.
    applied_.Include(changed_);
    changed_ = {};
}

// The result is one range, gap included: {2, 3} and {8, 9} give {2, 9}. Empty ranges are left out,
// or their 0 would pull in the first rows.
void Texture::Rows::Include(const Rows& other) {
    if (other.Empty()) return;
    *this = Empty() ? other : Rows{std::min(begin, other.begin), std::max(end, other.end)};
}

void Texture::SetWrap(TextureWrap wrap) {
    wrap_ = wrap;
    samplingChanged_ = true;
}

void Texture::SetFilter(TextureFilter filter) {
    if (filter == filter_) return;
    filter_ = filter;
    samplingChanged_ = true;
}

// Acts on the texture that is bound at the moment, so it belongs inside `Bind`.
void Texture::SetSampling() const {
    const GLint wrap = wrap_ == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
    const bool sharp = filter_ == TextureFilter::Nearest;
    GLint small = sharp ? GL_NEAREST : GL_LINEAR;
    // A mipmap filter is chosen only when there are levels, since a texture that lacks them would
    // be incomplete and sampled as black.
    if (mipmaps_) {
        const bool isTrilinear =
            filter_ == TextureFilter::Trilinear && Quality::Current().trilinear;
        small = sharp         ? GL_NEAREST_MIPMAP_NEAREST
                : isTrilinear ? GL_LINEAR_MIPMAP_LINEAR
                              : GL_LINEAR_MIPMAP_NEAREST;
    }
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, small);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, sharp ? GL_NEAREST : GL_LINEAR);
    // The single stored channel is red; shaders get it as alpha, with white for the colours.
    if (format_ == TextureFormat::Alpha8) {
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_R, GL_ONE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_G, GL_ONE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_B, GL_ONE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_SWIZZLE_A, GL_RED);
    }
}

bool Texture::Bind(int unit) {
    // Must be read before `Make`, which creates the name.
    const bool isNew = !gl_;
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(GL_TEXTURE_2D, gl_.Make());
    if ((isNew || !applied_.Empty()) && !Upload(isNew)) {
        // Without the name the next `Bind` tries everything again as new.
        gl_.Free();
        return false;
    }
    applied_ = {};
    // The quality level counts too, because it decides whether trilinear filtering is used.
    if (isNew || samplingChanged_ || sampledAtLevel_ != Quality::Level()) SetSampling();
    sampledAtLevel_ = Quality::Level();
    samplingChanged_ = false;
    return true;
}

bool Texture::Upload(bool isNew) {
    if (Pixels().empty()) return false;
    // Rows are packed without gaps. At the default alignment of 4, a row of 5 pixels with 3 bytes
    // each would be read as 16 bytes, not 15.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    const int largestSide = Graphics::Features().largestTexture;
    if (std::max(width_, height_) > largestSide) {
        UploadReduced(largestSide, isNew);
    } else {
        UploadRows(isNew ? Rows{0, height_} : applied_, isNew);
    }
    if (mipmaps_) glGenerateMipmap(GL_TEXTURE_2D);
    // Comes after the last use of the pixels, since views of them end here.
    if (image_) image_->DropPixels();
    return true;
}

void Texture::UploadRows(const Rows& rows, bool isNew) const {
    // Whole rows lie one after another, so one piece is enough: at 100 pixels of 4 bytes, rows 5
    // to 7 start at byte 2000 and take 1200.
    const std::size_t row = static_cast<std::size_t>(width_) * PixelBytes();
    const auto sent = Pixels().subspan(row * static_cast<std::size_t>(rows.begin),
                                       row * static_cast<std::size_t>(rows.end - rows.begin));
    const auto [stored, given, channels] = LayoutOf(format_);
    const std::uint8_t* data = Pack(sent, PixelBytes(), channels);
    if (isNew) {
        glTexImage2D(GL_TEXTURE_2D, 0, stored, width_, height_, 0, given, GL_UNSIGNED_BYTE, data);
    } else {
        // Replaces part of the existing texture, which is why a change of size has to free it
        // first.
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, rows.begin, width_, rows.end - rows.begin, given,
                        GL_UNSIGNED_BYTE, data);
    }
}

void Texture::UploadReduced(int largestSide, bool isNew) const {
    std::vector<std::uint8_t> reduced;
    int width = width_;
    int height = height_;
    // Halves both sides until the longer one fits: with a limit of 4096, 16384 x 100 becomes 4096
    // x 25. The whole image is sent even when few rows have changed.
    while (std::max(width, height) > largestSide) {
        reduced = Halved(reduced.empty() ? Pixels() : reduced, width, height);
        width = std::max(width / 2, 1);
        height = std::max(height / 2, 1);
    }
    const auto [stored, given, channels] = LayoutOf(format_);
    glTexImage2D(GL_TEXTURE_2D, 0, stored, width, height, 0, given, GL_UNSIGNED_BYTE,
                 Pack(reduced, PixelBytes(), channels));
    if (!isNew) return;
    Log::Info(fmt::format("{} has {} x {} pixels, and is drawn with {} x {}", Name(), width_,
                          height_, width, height));
}

}  // namespace engine
