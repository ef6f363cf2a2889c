#include "engine/draw/assets/ImageFile.h"

#include <fmt/format.h>
#include <jpeglib.h>
#include <png.h>
#include <sys/mman.h>

#include <algorithm>
#include <array>
#include <csetjmp>
#include <mutex>
#include <new>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/Background.h"
#include "engine/base/ByteReader.h"
#include "engine/base/Time.h"

namespace engine {

namespace {

constexpr std::uint32_t kLargestSide = 8192;
constexpr std::string_view kPng = "\x89PNG\r\n\x1a\n";
constexpr std::string_view kJpeg = "\xff\xd8";
constexpr char kTwoSizes[] = "it has two sizes";

struct Size {
    std::uint32_t width = 0;
    std::uint32_t height = 0;

    std::size_t RowBytes() const { return std::size_t{4} * width; }
    std::size_t PixelBytes() const { return RowBytes() * height; }

    friend bool operator==(const Size&, const Size&) = default;
};

/// Image files have the highest byte first.
std::uint32_t TakeNumber(ByteReader& reader, std::size_t bytes) {
    std::uint32_t number = 0;
    for (const char byte : reader.Take(bytes))
        number = number << 8 | static_cast<std::uint8_t>(byte);
    return number;
}

/// Also finds out whether the file is cut short.
Size SizeOfPng(std::string_view file) {
    ByteReader reader(file.substr(kPng.size()));
    Size size;
    for (std::string_view kind; kind != "IEND";) {
        const std::uint32_t length = TakeNumber(reader, 4);
        kind = reader.Take(4);
        ByteReader content(reader.Take(length));
        reader.Take(4);  // the checksum
        if (kind != "IHDR") continue;
        size.width = TakeNumber(content, 4);
        size.height = TakeNumber(content, 4);
    }
    return size;
}

Size SizeOfJpeg(std::string_view file) {
    ByteReader reader(file.substr(kJpeg.size()));
    while (true) {
        while (reader.Read<std::uint8_t>() != 0xFF) {
        }
        auto marker = reader.Read<std::uint8_t>();
        while (marker == 0xFF) marker = reader.Read<std::uint8_t>();
        if (marker <= 0x01 || (marker >= 0xD0 && marker <= 0xD7)) continue;  // stand alone
        const std::uint32_t length = TakeNumber(reader, 2);
        ByteReader content(reader.Take(std::max(length, 2u) - 2));
        const bool isFrame =
            marker >= 0xC0 && marker <= 0xCF && marker != 0xC4 && marker != 0xC8 && marker != 0xCC;
        if (!isFrame) continue;
        content.Take(1);  // bits of a colour
        Size size;
        size.height = TakeNumber(content, 2);
        size.width = TakeNumber(content, 2);
        return size;
    }
}

Size SizeOf(std::string_view file) {
    const bool isPng = file.starts_with(kPng);
    if (!isPng && !file.starts_with(kJpeg)) throw DataError("it is neither PNG nor JPEG");
    const Size size = isPng ? SizeOfPng(file) : SizeOfJpeg(file);
    if (size.width == 0 || size.height == 0) throw DataError("it has no pixels");
    if (std::max(size.width, size.height) > kLargestSide) {
        throw DataError(fmt::format("{} x {} pixels are too many", size.width, size.height));
    }
    return size;
}

void DecodePng(std::string_view file, const Size& size, char* pixels) {
    png_image image{};
    image.version = PNG_IMAGE_VERSION;
    const std::unique_ptr<png_image, decltype(&png_image_free)> end(&image, &png_image_free);
    if (png_image_begin_read_from_memory(&image, file.data(), file.size()) != 0) {
        if (Size{image.width, image.height} != size) throw DataError(kTwoSizes);
        image.format = PNG_FORMAT_RGBA;
        image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;
        // A length below zero puts the lowest row first.
        const auto row = -static_cast<png_int_32>(size.RowBytes());
        if (png_image_finish_read(&image, nullptr, pixels, row, nullptr) != 0) return;
    }
    throw DataError(image.message);
}

struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf end;
    std::array<char, JMSG_LENGTH_MAX> message;
};

/// False, with the message in `errors`. The library leaves it by a jump, so nothing in here may
/// have a destructor.
bool ReadJpeg(std::string_view file, const Size& size, char* pixels, JpegErrors& errors) {
    jpeg_decompress_struct image{};
    image.err = jpeg_std_error(&errors);
    errors.output_message = [](j_common_ptr) {};  // warnings
    errors.error_exit = [](j_common_ptr failed) {
        auto& failure = static_cast<JpegErrors&>(*failed->err);
        failure.format_message(failed, failure.message.data());
        std::longjmp(failure.end, 1);
    };
    if (setjmp(errors.end) != 0) {
        jpeg_destroy_decompress(&image);
        return false;
    }
    jpeg_create_decompress(&image);
    jpeg_mem_src(&image, reinterpret_cast<const unsigned char*>(file.data()), file.size());
    jpeg_read_header(&image, TRUE);
    if (image.image_width != size.width || image.image_height != size.height) {
        std::string_view(kTwoSizes).copy(errors.message.data(), errors.message.size());
        jpeg_destroy_decompress(&image);
        return false;
    }
    image.out_color_space = JCS_EXT_RGBA;
    jpeg_start_decompress(&image);
    while (image.output_scanline < size.height) {
        const std::uint32_t below = size.height - 1 - image.output_scanline;
        auto* row = reinterpret_cast<JSAMPROW>(pixels + size.RowBytes() * below);
        jpeg_read_scanlines(&image, &row, 1);
    }
    jpeg_destroy_decompress(&image);
    return true;
}

/// Memory that goes back to the system as soon as it is free. The heap would keep much of it. Its
/// pages come all together, which takes less time than one by one.
std::shared_ptr<char> TakePages(std::size_t size) {
    constexpr int kKind = MAP_PRIVATE | MAP_ANONYMOUS | MAP_POPULATE;
    void* pages = mmap(nullptr, size, PROT_READ | PROT_WRITE, kKind, -1, 0);
    if (pages == MAP_FAILED) throw std::bad_alloc();
    return {static_cast<char*>(pages), [size](char* taken) { munmap(taken, size); }};
}

SharedBytes PixelsOf(std::string_view file) {
    const Size size = SizeOf(file);
    const std::shared_ptr<char> pixels = TakePages(size.PixelBytes());
    if (file.starts_with(kPng)) {
        DecodePng(file, size, pixels.get());
    } else if (JpegErrors errors{}; !ReadJpeg(file, size, pixels.get(), errors)) {
        throw DataError(errors.message.data());
    }
    return {pixels, {pixels.get(), size.PixelBytes()}};
}

// Images that are decoded, or being decoded.
std::vector<ImageFile*>& WithPixels() {
    static auto& images = *new std::vector<ImageFile*>;
    return images;
}

// Images whose pixels were dropped after their upload.
std::vector<ImageFile*>& Sent() {
    static auto& images = *new std::vector<ImageFile*>;
    return images;
}

}  // namespace

struct ImageFile::Decoding {
    /// The main thread and another one may both ask for the pixels; the first one decodes them.
    void Run() {
        std::call_once(once, [this] {
            try {
                pixels = PixelsOf(file.View());
            } catch (const DataError& e) {
                failure = e.what();
            }
            TakeOutFile();
        });
    }

    /// Or the whole bundle would stay in memory for one image of it.
    void TakeOutFile() {
        if (!std::exchange(isFileAlone, true)) file = std::string(file.View());
    }

    std::once_flag once;
    SharedBytes file;
    bool isFileAlone = false;
    SharedBytes pixels;
    std::string failure;
};

ImageFile::ImageFile(const SharedBytes& file, const SharedBytes& pixels) : file_(file) {
    const Size size = SizeOf(file.View());
    width_ = static_cast<int>(size.width);
    height_ = static_cast<int>(size.height);
    if (pixels.Size() == 0) return;
    Decoding& decoding = Begin();
    std::call_once(decoding.once, [&] { decoding.pixels = pixels; });
}

ImageFile::~ImageFile() {
    std::erase(WithPixels(), this);
    std::erase(Sent(), this);
}

SharedBytes ImageFile::Decode(const SharedBytes& file) {
    try {
        return PixelsOf(file.View());
    } catch (const DataError&) {
        return {};
    }
}

ImageFile::Decoding& ImageFile::Begin() {
    neededInFrame_ = Time::FrameCount();
    if (!decoding_) {
        decoding_ = std::make_shared<Decoding>();
        decoding_->file = file_;
        decoding_->isFileAlone = isFileAlone_;
        WithPixels().push_back(this);
    }
    return *decoding_;
}

void ImageFile::DecodeAhead() {
    if (decoding_) return;
    Begin();
    // Forgotten when nobody needs the pixels any more.
    Background::Run([decoding = std::weak_ptr(decoding_)] {
        if (const auto wanted = decoding.lock()) wanted->Run();
    });
}

std::span<const std::uint8_t> ImageFile::Pixels() {
    Decoding& decoding = Begin();
    decoding.Run();
    if (!decoding.failure.empty()) throw DataError(decoding.failure);
    const std::string_view pixels = decoding.pixels.View();
    return {reinterpret_cast<const std::uint8_t*>(pixels.data()), pixels.size()};
}

void ImageFile::End() {
    std::call_once(decoding_->once, [] {});  // in case that it has not begun, or goes on
    decoding_->TakeOutFile();
    file_ = decoding_->file;
    isFileAlone_ = true;
    Background::Run([done = std::exchange(decoding_, nullptr)] {});  // to free megabytes takes long
}

void ImageFile::DropPixels() {
    if (!decoding_) return;
    End();
    std::erase(WithPixels(), this);
    Sent().push_back(this);
}

void ImageFile::DropIdle() {
    constexpr int kIdleFrames = 600;
    const int now = Time::FrameCount();
    std::erase_if(WithPixels(), [&](ImageFile* image) {
        if (now - image->neededInFrame_ < kIdleFrames) return false;
        image->End();
        return true;
    });
}

void ImageFile::DecodeLost() {
    for (ImageFile* image : std::exchange(Sent(), {})) image->DecodeAhead();
}

}  // namespace engine
