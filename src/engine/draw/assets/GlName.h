#pragma once

#include <cstdint>
#include <utility>

namespace engine {

/// Owns one thing in the drawing context by its name there. A closed window takes it along: then it
/// is empty, and whoever uses it makes it anew. Only sources that draw include this.
class GlName {
public:
    enum class Kind : std::uint8_t {
        Buffer,
        Framebuffer,
        Program,
        Renderbuffer,
        Texture,
        VertexArray
    };

    explicit GlName(Kind kind) : kind_(kind) {}
    GlName(GlName&& other) noexcept
        : kind_(other.kind_), name_(std::exchange(other.name_, 0)), context_(other.context_) {}
    GlName& operator=(GlName&& other) noexcept {
        std::swap(kind_, other.kind_);
        std::swap(name_, other.name_);
        std::swap(context_, other.context_);
        return *this;
    }
    ~GlName() { Free(); }

    /// 0 when there is nothing.
    unsigned get() const;
    explicit operator bool() const { return get() != 0; }

    /// The name, after making the thing where there is none.
    unsigned Make();
    void Free();

private:
    Kind kind_;
    unsigned name_ = 0;
    int context_ = 0;  // of the window, where the name counts
};

}  // namespace engine
