#pragma once

#include <vector>

#include "engine/particles/RibbonRenderer.h"

namespace engine {

/// A ribbon through given points that faces the camera: beams, ropes, lightning.
class LineRenderer final : public RibbonRenderer {
public:
    std::vector<Vector3> positions;
    bool useWorldSpace = false;

    Bounds WorldBounds() const override;

protected:
    void Draw(DrawList& list) override;

private:
    std::vector<Section> sections_;  // kept for its memory
};

}  // namespace engine
