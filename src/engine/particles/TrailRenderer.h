#pragma once

#include <vector>

#include "engine/particles/RibbonRenderer.h"

namespace engine {

/// A ribbon along the way that its object has moved lately. It starts at the object, and is rounded
/// between the frames, so that a fast swing shows no corners.
class TrailRenderer final : public RibbonRenderer {
public:
    enum class Alignment {
        Camera,
        Blade,  // as wide as the object's y axis reaches: the area that a sword sweeps
    };

    float time = 0.5f;  // seconds from the start to the end
    float minVertexDistance = 0.05f;
    Alignment alignment = Alignment::Camera;
    bool emitting = true;

    /// Forgets the way so far, as after a teleport.
    void Clear();

    Bounds WorldBounds() const override { return Widened(bounds_); }

    void OnLateFrame() override;
    void OnDisabled() override;

protected:
    void Draw(DrawList& list) override;

private:
    struct Point {
        Vector3 position;
        Vector3 across;
        float age;  // seconds
    };

    void Record();

    std::vector<Point> points_;      // the oldest first
    std::vector<Section> sections_;  // kept for its memory
    Bounds bounds_;
};

}  // namespace engine
