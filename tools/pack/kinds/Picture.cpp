#include <png.h>

#include <memory>
#include <string_view>
#include <vector>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

namespace {

/// Returns what is wrong with a PNG file, or an empty text.
std::string PngFault(std::string_view bytes) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    const std::unique_ptr<png_image, decltype(&png_image_free)> owner(&image, &png_image_free);
    if (png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()) != 0) {
        image.format = PNG_FORMAT_RGBA;
        std::vector<png_byte> pixels(PNG_IMAGE_SIZE(image));
        png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr);
    }
    return PNG_IMAGE_FAILED(image) ? std::string("is not a complete PNG: ") + image.message : "";
}

/// A JPEG file is whole when its segments lead to the image data, which end with the file.
bool IsWholeJpeg(std::string_view bytes) {
    constexpr unsigned char kImageData = 0xDA;
    std::size_t at = 2;
    while (at + 4 <= bytes.size() && bytes[at] == '\xFF') {
        if (static_cast<unsigned char>(bytes[at + 1]) == kImageData) {
            return bytes.find("\xFF\xD9", at) != std::string_view::npos;
        }
        at += 2 + (static_cast<unsigned char>(bytes[at + 2]) << 8 |
                   static_cast<unsigned char>(bytes[at + 3]));
    }
    return false;
}

}  // namespace

void RequirePicture(const std::filesystem::path& file, std::string_view bytes) {
    std::string fault;
    if (bytes.starts_with("\x89PNG")) {
        fault = PngFault(bytes);
    } else if (!bytes.starts_with("\xFF\xD8")) {
        fault = bytes.empty() ? "is empty" : "is not a PNG or JPEG image";
    } else if (!IsWholeJpeg(bytes)) {
        fault = "is cut short";
    }
    if (!fault.empty()) throw SourceError(file, 0, fault);
}

std::string PackPicture(const std::filesystem::path& file) {
    std::string bytes = ReadWhole(file);
    RequirePicture(file, bytes);
    return bytes;
}

}  // namespace game::pack
