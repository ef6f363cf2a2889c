#pragma once

#include <span>

#include "engine/draw/Renderer.h"
#include "engine/particles/Ramp.h"

namespace engine {

/// What trails and lines share: a band through points, whose width and colour change from its start
/// to its end. The texture's x runs along it. Widths scale with the object's y axis.
class RibbonRenderer : public Renderer {
public:
    float startWidth = 1;
    float endWidth = 1;
    float widthMultiplier = 1;
    Color startColor;
    Color endColor;
    /// Factors on top of the above.
    Ramp<float> widthOverLength;
    ColorRamp colorOverLength;

protected:
    struct Section {
        Vector3 position;  // in the world
        Vector3 across;    // the zero vector faces the camera
        float along;       // 0 at the start, 1 at the end
    };

    RibbonRenderer() { shadowCasting = ShadowCasting::Off; }

    void AddRibbon(DrawList& list, std::span<const Section> sections) const;
    /// Grown by the ribbon's width.
    Bounds Widened(Bounds points) const;

private:
    float WidthScale() const;
};

}  // namespace engine
