/*
 * Turns the bytes of an image into a smaller JPEG in one synchronous pass: decode, resample pixel
 * by pixel, encode, write to disk, hand over. The compression owns both textures it needs on the
 * way and lets only the encoded bytes out. A step that throws skips the later ones.
 */
#include "platform/services/JPGEncoder.h"

#include <algorithm>
#include <memory>
#include <stdexcept>

#include "engine/asset/OwnedAsset.h"
#include "engine/draw/assets/Jpeg.h"
#include "engine/draw/assets/Texture.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"

namespace game {

using engine::Texture;

namespace {

constexpr float kLongestSide = 1200;
constexpr int kQuality = 75;

std::string Compress(std::string_view fileData) {
    engine::OwnedAsset<Texture> source;
    source.Make("upload", 1, 1, engine::TextureFormat::Rgb24, /*mipmaps=*/true);
    if (!source->LoadImage(std::string(fileData)))
        throw std::runtime_error("the file is not an image");
    source->SetWrap(engine::TextureWrap::Clamp);  // or the opposite edges would bleed in

    const auto width = static_cast<float>(source->Width());
    const auto height = static_cast<float>(source->Height());
    // The cap of 1 keeps small images at their size: 2400 by 1600 gives 1200 / 2400 = 0.5 and so
    // 1200 by 800, while 600 by 400 gives 2, cut to 1.
    const float factor = std::min(kLongestSide / std::max(width, height), 1.0f);
    // Owns the texture that ScaleTexture leaves to its caller, so it is destroyed even if the
    // encoder throws.
    const std::unique_ptr<Texture, void (*)(Texture*)> scaled(
        &JPGEncoder::ScaleTexture(*source, static_cast<int>(factor * width),
                                  static_cast<int>(factor * height)),
        [](Texture* texture) { engine::DestroyNow(texture); });
    return engine::EncodeJpeg(*scaled, kQuality);
}

}  // namespace

void JPGEncoder::ImageCompress(std::string_view fileData,
                               const std::function<void(const std::string&)>& action) {
    const std::string jpeg = Compress(fileData);
    engine::WriteFile(engine::Device::PersistentPath() + "/aaa.jpg", jpeg);
    action(jpeg);
}

Texture& JPGEncoder::ScaleTexture(const Texture& source, int targetWidth, int targetHeight) {
    auto& scaled = engine::Asset::Make<Texture>("scaled", targetWidth, targetHeight,
                                                source.Format(), /*mipmaps=*/true);
    for (int y = 0; y < scaled.Height(); ++y) {
        // Stays below 1: a height of 4 samples at 0, 0.25, 0.5 and 0.75.
        const float v = static_cast<float>(y) / static_cast<float>(scaled.Height());
        for (int x = 0; x < scaled.Width(); ++x) {
            const float u = static_cast<float>(x) / static_cast<float>(scaled.Width());
            scaled.SetPixel(x, y, source.GetPixelBilinear(u, v));
        }
    }
    scaled.Apply();
    return scaled;
}

}  // namespace game
