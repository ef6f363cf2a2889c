#pragma once

#include <cstddef>
#include <vector>

#include "engine/base/Math.h"

namespace engine {

/// How much of each pixel a glyph covers, from 0 to 1. Row 0 is the bottom one.
class Coverage {
public:
    Coverage(int width, int height)
        : width_(width), height_(height), values_(static_cast<std::size_t>(width * height)) {}

    int Width() const { return width_; }
    int Height() const { return height_; }
    /// 0 outside.
    float At(int x, int y) const {
        return x >= 0 && x < width_ && y >= 0 && y < height_ ? values_[Index(x, y)] : 0;
    }
    void Set(int x, int y, float value) { values_[Index(x, y)] = value; }

    /// The shape grown by so many pixels to each side. The image grows by that, rounded up.
    Coverage Dilated(Vector2 radius) const;

private:
    std::size_t Index(int x, int y) const { return static_cast<std::size_t>(y * width_ + x); }
    /// Dilates along the rows, and returns them as columns.
    Coverage DilatedAndTransposed(float radius) const;

    int width_;
    int height_;
    std::vector<float> values_;
};

}  // namespace engine
