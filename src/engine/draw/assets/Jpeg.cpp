#include "engine/draw/assets/Jpeg.h"

#include <SDL_image.h>

#include <algorithm>
#include <cstddef>
#include <memory>
#include <stdexcept>

#include "engine/draw/assets/Texture.h"

namespace engine {

namespace {

std::size_t Append(SDL_RWops* stream, const void* bytes, std::size_t size, std::size_t count) {
    auto& file = *static_cast<std::string*>(stream->hidden.unknown.data1);
    file.append(static_cast<const char*>(bytes), size * count);
    return count;
}

[[noreturn]] void Fail(const char* reason) {
    throw std::runtime_error(std::string("cannot encode the image: ") + reason);
}

}  // namespace

std::string EncodeJpeg(const Texture& texture, int quality) {
    if (texture.Pixels().empty()) Fail("its pixels were not read back");
    const int width = texture.Width();
    const int height = texture.Height();
    const std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> image(
        SDL_CreateRGBSurfaceWithFormat(0, width, height, 24, SDL_PIXELFORMAT_RGB24),
        &SDL_FreeSurface);
    if (image == nullptr) Fail(SDL_GetError());

    if (texture.PixelBytes() != 4) Fail("it has no colours");
    const std::uint8_t* from = texture.Pixels().data();
    for (int y = height; y-- > 0;) {  // a texture begins with its bottom row
        std::uint8_t* to = static_cast<std::uint8_t*>(image->pixels) + y * image->pitch;
        for (int x = 0; x < width; ++x, from += 4) to = std::copy_n(from, 3, to);
    }

    std::string file;
    SDL_RWops stream{};
    stream.write = &Append;
    stream.hidden.unknown.data1 = &file;
    if (IMG_SaveJPG_RW(image.get(), &stream, /*freedst=*/0, quality) != 0) Fail(SDL_GetError());
    return file;
}

}  // namespace engine
