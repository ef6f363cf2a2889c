#pragma once

#include <cstddef>
#include <cstdint>
#include <memory>
#include <span>

#include "engine/base/SharedBytes.h"

namespace engine {

/// An image in its file's bytes, PNG or JPEG. Its pixels take many times the memory, so they are
/// here only while somebody needs them: until they are in the graphics memory, or nobody has asked
/// for them in a while.
class ImageFile {
public:
    /// Reads only the size, and keeps the bytes. Throws `DataError` when they are no image, and for
    /// one that is cut short. `pixels` are those of `Decode`, if another thread has called it.
    explicit ImageFile(const SharedBytes& file, const SharedBytes& pixels = {});
    ~ImageFile();
    ImageFile(const ImageFile&) = delete;
    ImageFile& operator=(const ImageFile&) = delete;
    /// Returns the pixels; nothing when the file is damaged, which making a texture of it reports.
    /// Any thread.
    static SharedBytes Decode(const SharedBytes& file);

    int Width() const { return width_; }
    int Height() const { return height_; }

    /// Has another thread decode the pixels, in case that they are needed soon.
    void DecodeAhead();
    /// Four bytes for each, row by row from the bottom. Decodes them when they are not here, or
    /// waits for the thread that does. Throws `DataError` when the file is damaged.
    std::span<const std::uint8_t> Pixels();
    /// They are in the graphics memory now, and go until they are asked for again.
    void DropPixels();
    /// Drops those that nobody has asked for in a while. Once per frame.
    static void DropIdle();
    /// The graphics memory was lost: has other threads decode what lay there.
    static void DecodeLost();

private:
    struct Decoding;

    Decoding& Begin();
    void End();

    SharedBytes file_;
    bool isFileAlone_ = false;  // in its memory, and no longer with the rest of a bundle
    int width_ = 0;
    int height_ = 0;
    std::shared_ptr<Decoding> decoding_;  // null while nobody needs the pixels
    int neededInFrame_ = 0;
};

}  // namespace engine
