/*
 * Keeps the size and the first words in main memory and creates the GL buffer at the first `Bind`.
 */
#include "engine/post/ComputeBuffer.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <utility>

namespace engine {

// An appended buffer gets 4 more bytes for its count: 100 elements of 16 bytes take 1604.
ComputeBuffer::ComputeBuffer(std::size_t count, std::size_t strideBytes, Kind kind)
    : bytes_(count * strideBytes + (kind == Kind::Append ? sizeof(std::uint32_t) : 0)) {}

void ComputeBuffer::SetData(std::span<const std::uint32_t> words) {
    words = words.first(std::min(words.size(), bytes_ / sizeof(std::uint32_t)));
    start_.assign(words.begin(), words.end());
    isPending_ = true;
}

unsigned ComputeBuffer::Bind(unsigned target) {
    const bool isNew = !buffer_;
    glBindBuffer(target, buffer_.Make());
    if (isNew) glBufferData(target, static_cast<GLsizeiptr>(bytes_), nullptr, GL_DYNAMIC_COPY);
    // A new buffer has undefined contents, so it receives the start words even if they were
    // uploaded before.
    if (std::exchange(isPending_, false) || isNew) {
        const auto bytes = static_cast<GLsizeiptr>(std::span(start_).size_bytes());
        glBufferSubData(target, 0, bytes, start_.data());
    }
    return buffer_.get();
}

}  // namespace engine
