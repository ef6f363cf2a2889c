#pragma once

#include <string>

namespace engine {

class Texture;

/// Returns the bytes of a JPEG file, without the alpha channel. `quality` is from 0 to 100. Throws
/// `std::runtime_error` when the texture has dropped its pixels or the encoder fails.
std::string EncodeJpeg(const Texture& texture, int quality);

}  // namespace engine
