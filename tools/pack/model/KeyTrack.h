#pragma once

#include <glm/ext/vector_float4.hpp>
#include <vector>

namespace game::pack {

/// A value of up to four parts over time, as its source gives it.
struct KeyTrack {
    enum class Interpolation { Step, Linear, Rotation, Cubic };

    struct Key {
        float time = 0;
        glm::vec4 value{0};
        // How steeply a curve comes in and leaves.
        glm::vec4 in{0};
        glm::vec4 out{0};
    };

    std::vector<Key> keys;  // at least one, in the order of their times
    Interpolation interpolation = Interpolation::Linear;

    glm::vec4 At(float time) const;
    /// Makes it a curve that never leaves the range between two neighbours.
    void Smooth();
};

}  // namespace game::pack
