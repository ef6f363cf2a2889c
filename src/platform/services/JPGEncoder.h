#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace engine {
class Texture;
}

namespace game {

/// Shrinks an image before it is uploaded.
class JPGEncoder {
public:
    /// Scales a PNG or JPEG file down to at most 1200 pixels a side, keeps the JPEG as "aaa.jpg" in
    /// the data folder and calls `action` with it before it returns. Throws, without that call,
    /// when the bytes are no image or the file cannot be written.
    static void ImageCompress(std::string_view fileData,
                              const std::function<void(const std::string& jpeg)>& action);
    /// Returns a new texture, which the caller destroys.
    static engine::Texture& ScaleTexture(const engine::Texture& source, int targetWidth,
                                         int targetHeight);
};

}  // namespace game
