#pragma once

#include <cstddef>
#include <cstdint>
#include <span>
#include <vector>

#include "engine/draw/assets/GlName.h"

namespace engine {

/// An array in graphics memory that shaders write and read. Needs `GraphicsFeatures::compute`.
class ComputeBuffer {
public:
    enum class Kind {
        /// Shaders append to it. Its storage block is a `uint` count, then the elements.
        Append,
        /// Vertex count, instance count, first vertex and a zero, for `Graphics::DrawPoints`.
        DrawArguments
    };

    ComputeBuffer(std::size_t count, std::size_t strideBytes, Kind kind);

    /// What the buffer starts with, in each drawing context.
    void SetData(std::span<const std::uint32_t> words);
    /// Binds it to a GL buffer target, creating it first where needed, and returns its name.
    unsigned Bind(unsigned target);

private:
    std::size_t bytes_;
    std::vector<std::uint32_t> start_;
    bool isPending_ = false;  // `start_` waits for the next `Bind`
    GlName buffer_{GlName::Kind::Buffer};
};

}  // namespace engine
