#pragma once

#include "engine/ui/MeshEffect.h"

namespace game {

/// Colours each quad of the graphic on its object, so each glyph of a text, with a gradient from
/// its top over its middle to its bottom.
class ThreeGradientColor final : public engine::MeshEffect {
public:
    engine::Color colorTop{1, 1, 1, 1};
    engine::Color colorCenter{0.5f, 0.5f, 0.5f, 1};
    engine::Color colorBottom{0, 0, 0, 1};
    bool MultiplyTextColor = false;  // else the three replace the graphic's own colour

    void ModifyMesh(engine::VertexBuilder& builder) override;

private:
    engine::UiVertex Colored(engine::UiVertex vertex, const engine::Color& color) const;
};

}  // namespace game
