#include <fmt/format.h>
#include <png.h>

#include <algorithm>
#include <memory>
#include <string_view>
#include <vector>

#include "pack/Kinds.h"
#include "pack/SourceFile.h"

namespace game::pack {

namespace {

constexpr unsigned kLargestSide = 8192;  // that the client takes

/// Returns what is wrong with the size of an image, or an empty text.
std::string SizeFault(unsigned width, unsigned height) {
    if (std::max(width, height) <= kLargestSide) return "";
    return fmt::format("has {} x {} pixels; a side has {} at most", width, height, kLargestSide);
}

/// The same for a whole PNG file.
std::string PngFault(std::string_view bytes) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    const std::unique_ptr<png_image, decltype(&png_image_free)> owner(&image, &png_image_free);
    if (png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()) != 0) {
        const std::string fault = SizeFault(image.width, image.height);
        if (!fault.empty()) return fault;
        image.format = PNG_FORMAT_RGBA;
        std::vector<png_byte> pixels(PNG_IMAGE_SIZE(image));
        png_image_finish_read(&image, nullptr, pixels.data(), 0, nullptr);
    }
    return PNG_IMAGE_FAILED(image) ? std::string("is not a complete PNG: ") + image.message : "";
}

/// A JPEG file is whole when its segments lead to the image data, which end with the file.
std::string JpegFault(std::string_view bytes) {
    constexpr unsigned char kImageData = 0xDA;
    const auto byte = [&](std::size_t at) { return static_cast<unsigned char>(bytes[at]); };
    const auto number = [&](std::size_t at) { return byte(at) << 8u | byte(at + 1); };
    std::size_t at = 2;
    while (at + 4 <= bytes.size() && bytes[at] == '\xFF') {
        const unsigned char marker = byte(at + 1);
        if (marker == kImageData) {
            return bytes.find("\xFF\xD9", at) != std::string_view::npos ? "" : "is cut short";
        }
        // The head of the image; three other segments have numbers among its own.
        const bool isHead =
            marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (isHead && at + 10 <= bytes.size()) {
            const std::string fault = SizeFault(number(at + 7), number(at + 5));
            if (!fault.empty()) return fault;
            if (byte(at + 9) > 3) return "has the colours of print (CMYK); save it as RGB";
        }
        at += 2 + number(at + 2);
    }
    return "is cut short";
}

}  // namespace

void RequirePicture(const std::filesystem::path& file, std::string_view bytes) {
    std::string fault;
    if (bytes.starts_with("\x89PNG")) {
        fault = PngFault(bytes);
    } else if (bytes.starts_with("\xFF\xD8")) {
        fault = JpegFault(bytes);
    } else {
        fault = bytes.empty() ? "is empty" : "is not a PNG or JPEG image";
    }
    if (!fault.empty()) throw SourceError(file, 0, fault);
}

std::string PackPicture(const std::filesystem::path& file) {
    std::string bytes = ReadWhole(file);
    RequirePicture(file, bytes);
    return bytes;
}

}  // namespace game::pack
