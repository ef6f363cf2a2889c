#include "engine/post/CameraBlur.h"

#include <algorithm>

#include "engine/post/Graphics.h"
#include "engine/post/TemporaryTexture.h"

namespace engine {

namespace {

constexpr float kLargestSize = 10;
constexpr float kStridePerSize = 0.0011f;  // of the image's height
constexpr float kQuarterSizeFrom = 3;      // smaller blurs would show the blocks of that resolution

}  // namespace

bool CameraBlur::OnRenderImage(RenderTexture& source, const RenderTarget& destination) {
    Material* material = material_.With(Shader::Find("Post/Blur"));
    if (material == nullptr) return false;
    const float size = std::min(blurSize, kLargestSize);
    TemporaryTexture image = TemporaryTexture::Reduced(source, size < kQuarterSizeFrom ? 1 : 2);
    const TemporaryTexture across = TemporaryTexture::Like(*image);
    const float aspect = static_cast<float>(source.Width()) / static_cast<float>(source.Height());
    // The short stride fills the gaps between the samples of the long one.
    for (const float stride : {size * kStridePerSize, size * kStridePerSize * 0.4f}) {
        material->SetVector("offsets", {stride / aspect, 0, 0, 0});
        Graphics::Blit(*image, *across, *material);
        material->SetVector("offsets", {0, stride, 0, 0});
        Graphics::Blit(*across, *image, *material);
    }
    return Graphics::Blit(*image, destination);
}

}  // namespace engine
