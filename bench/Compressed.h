#pragma once

#include <zstd.h>

#include <cstddef>
#include <memory>
#include <random>
#include <string>
#include <string_view>

/// A text that compresses to half of its size.
inline std::string SomeText(std::size_t size) {
    std::minstd_rand random(1);
    std::string text(size, '\0');
    for (char& letter : text) letter = "0123456789abcdef"[random() >> 8 & 15];
    return text;
}

/// The least that it takes to decompress texts of one size.
class Decompressor {
public:
    explicit Decompressor(std::size_t size) : size_(size) {}

    std::unique_ptr<char[]> operator()(std::string_view stream) const {
        std::unique_ptr<char[]> text(new char[size_]);
        ZSTD_decompressDCtx(context_.get(), text.get(), size_, stream.data(), stream.size());
        return text;
    }

private:
    std::size_t size_;
    std::unique_ptr<ZSTD_DCtx, decltype(&ZSTD_freeDCtx)> context_{ZSTD_createDCtx(),
                                                                  &ZSTD_freeDCtx};
};
