/*
 * Holds 8-bit pixels, turned over by Set so that the top row comes first as in a PNG, and encodes
 * them through libpng.
 */
#include "pack/map/Image.h"

#include <png.h>

#include <glm/common.hpp>
#include <stdexcept>

namespace game::pack {

Image::Image(glm::ivec2 size, int channels)
    : size_(size),
      channels_(channels),
      bytes_(static_cast<std::size_t>(size.x * size.y * channels)) {}

void Image::Set(glm::ivec2 at, glm::vec4 color) {
    // Clamped first, as a float beyond a byte's range has no defined conversion. Adding 0.5
    // rounds: 0.5 becomes 128.
    const glm::vec4 scaled = glm::clamp(color, 0.0f, 1.0f) * 255.0f + 0.5f;
    std::uint8_t* pixel = &bytes_[((size_.y - 1 - at.y) * size_.x + at.x) * channels_];
    for (int i = 0; i < channels_; ++i) pixel[i] = static_cast<std::uint8_t>(scaled[i]);
}

std::string Image::Png() const {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    image.width = size_.x;
    image.height = size_.y;
    image.format = channels_ == 1   ? PNG_FORMAT_GRAY
                   : channels_ == 3 ? PNG_FORMAT_RGB
                                    : PNG_FORMAT_RGBA;
    // An upper bound; the call below sets `length` to the bytes written, and `resize` drops the
    // rest.
    png_alloc_size_t length = PNG_IMAGE_PNG_SIZE_MAX(image);
    std::string file(length, '\0');
    if (png_image_write_to_memory(&image, file.data(), &length, 0, bytes_.data(), 0, nullptr) ==
        0) {
        throw std::runtime_error(image.message);
    }
    file.resize(length);
    return file;
}

}  // namespace game::pack
