#pragma once

#include <cstddef>
#include <cstdint>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <string>
#include <vector>

namespace game::pack {

/// Pixels of one, three or four channels. Row 0 is the lowest, where texture coordinates start.
class Image {
public:
    Image(glm::ivec2 size, int channels);

    /// Takes as many channels as the image has, each from 0 to 1.
    void Set(glm::ivec2 at, glm::vec4 color);
    std::string Png() const;

private:
    glm::ivec2 size_;
    int channels_;
    std::vector<std::uint8_t> bytes_;
};

}  // namespace game::pack
