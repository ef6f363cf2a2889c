/*
 * Grows a glyph's shape in two passes along the rows. Each pass also swaps rows and columns, so
 * the second one handles the other direction and turns the image upright again.
 */
#include "engine/text/Coverage.h"

#include <algorithm>
#include <cmath>

namespace engine {

Coverage Coverage::Dilated(Vector2 radius) const {
    return DilatedAndTransposed(radius.x).DilatedAndTransposed(radius.y);
}

Coverage Coverage::DilatedAndTransposed(float radius) const {
    const int whole = ToInt(radius);
    const float fraction = radius - static_cast<float>(whole);
    const int margin = ToInt(std::ceil(radius));
    Coverage result(height_, width_ + 2 * margin);
    for (int y = 0; y < height_; ++y) {
        for (int x = -margin; x < width_ + margin; ++x) {
            // With a radius of 1.25, `whole` is 1 and `fraction` 0.25: a pixel two away from a
            // full one gets 0.25.
            float most = std::max(Lerp(At(x - whole, y), At(x - whole - 1, y), fraction),
                                  Lerp(At(x + whole, y), At(x + whole + 1, y), fraction));
            for (int near = x - whole; near <= x + whole; ++near) {
                most = std::max(most, At(near, y));
            }
            result.Set(y, x + margin, most);
        }
    }
    return result;
}

}  // namespace engine
