#pragma once

#include "engine/asset/Asset.h"
#include "engine/base/Math.h"

namespace engine {

/// The values of a profile. As they stand here they change nothing.
struct PostProcessingSettings {
    // Bloom: what is brighter than the threshold glows. Off at an intensity of 0.
    float bloomIntensity = 0;
    float bloomThreshold = 0.8f;
    float bloomScatter = 0.65f;  // 0 keeps the glow tight, 1 spreads it wide
    Color bloomColor;

    // Colour grading.
    float exposure = 1;
    float contrast = 0;  // -1 to 1
    float saturation = 1;
    Color shadowColor;     // multiplies the dark parts
    Color highlightColor;  // and the bright ones

    // Vignette: the corners fade into a colour, as far as the intensity says.
    float vignetteIntensity = 0;
    float vignetteStart = 0.4f;  // 0 is the middle, 1 a corner
    Color vignetteColor{0, 0, 0, 1};
};

/// The look of a place: bloom, colour grading and a vignette, which `PostProcessing` draws.
class PostProcessingProfile final : public Asset, public PostProcessingSettings {
public:
    PostProcessingProfile& Copy() const {
        auto& copy = Make<PostProcessingProfile>(Name());
        static_cast<PostProcessingSettings&>(copy) = *this;
        return copy;
    }
};

}  // namespace engine
