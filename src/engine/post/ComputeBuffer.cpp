#include "engine/post/ComputeBuffer.h"

#include <GLES3/gl32.h>

#include <algorithm>

namespace engine {

ComputeBuffer::ComputeBuffer(std::size_t count, std::size_t strideBytes, Kind kind)
    : bytes_(count * strideBytes + (kind == Kind::Append ? sizeof(std::uint32_t) : 0)) {}

void ComputeBuffer::SetData(std::span<const std::uint32_t> words) {
    words = words.first(std::min(words.size(), bytes_ / sizeof(std::uint32_t)));
    pending_.assign(words.begin(), words.end());
}

unsigned ComputeBuffer::Bind(unsigned target) {
    const bool isNew = !buffer_;
    glBindBuffer(target, buffer_.Make());
    if (isNew) glBufferData(target, static_cast<GLsizeiptr>(bytes_), nullptr, GL_DYNAMIC_COPY);
    if (!pending_.empty()) {
        const auto bytes = static_cast<GLsizeiptr>(std::span(pending_).size_bytes());
        glBufferSubData(target, 0, bytes, pending_.data());
        pending_.clear();
    }
    return buffer_.get();
}

}  // namespace engine
