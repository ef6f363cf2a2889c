#include "engine/draw/assets/GlName.h"

#include <GLES3/gl32.h>

#include "engine/system/Window.h"

namespace engine {

unsigned GlName::get() const { return context_ == Window::Context() ? name_ : 0; }

unsigned GlName::Make() {
    if (const unsigned name = get()) return name;
    context_ = Window::Context();
    name_ = 0;
    if (context_ == 0) return 0;
    switch (kind_) {
        case Kind::Buffer:
            glGenBuffers(1, &name_);
            break;
        case Kind::Framebuffer:
            glGenFramebuffers(1, &name_);
            break;
        case Kind::Program:
            name_ = glCreateProgram();
            break;
        case Kind::Renderbuffer:
            glGenRenderbuffers(1, &name_);
            break;
        case Kind::Texture:
            glGenTextures(1, &name_);
            break;
        case Kind::VertexArray:
            glGenVertexArrays(1, &name_);
            break;
    }
    return name_;
}

void GlName::Free() {
    const unsigned name = get();
    name_ = 0;
    if (name == 0) return;
    switch (kind_) {
        case Kind::Buffer:
            glDeleteBuffers(1, &name);
            break;
        case Kind::Framebuffer:
            glDeleteFramebuffers(1, &name);
            break;
        case Kind::Program:
            glDeleteProgram(name);
            break;
        case Kind::Renderbuffer:
            glDeleteRenderbuffers(1, &name);
            break;
        case Kind::Texture:
            glDeleteTextures(1, &name);
            break;
        case Kind::VertexArray:
            glDeleteVertexArrays(1, &name);
            break;
    }
}

}  // namespace engine
