#include "engine/draw/GlCheck.h"

#include <GLES3/gl32.h>
#include <fmt/format.h>

#include <array>

#include "engine/base/Log.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

void LogFailure(const char* what, GLenum code) {
    const auto* renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    Log::ErrorOnce(fmt::format("{} {:#06x} on {}", what, code,
                               renderer != nullptr ? renderer : "no renderer"));
}

}  // namespace

void GlCheck::Framebuffer() {
    const GLenum status = glCheckFramebufferStatus(GL_FRAMEBUFFER);
    if (status != GL_FRAMEBUFFER_COMPLETE) LogFailure("an image cannot be drawn to: state", status);
}

void GlCheck::Errors() {
    const GLenum error = glGetError();
    if (error != GL_NO_ERROR) LogFailure("drawing fails with error", error);
}

void GlCheck::Invalidate(std::initializer_list<unsigned> attachments) {
    if (Window::HasDebugContext()) {
        // Some drivers put the painting before what has been drawn or averaged so far, others
        // confuse it with a later one.
        glFinish();
        constexpr std::array kMagenta{1.0f, 0.0f, 1.0f, 1.0f};
        glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
        glDepthMask(GL_TRUE);
        for (const GLenum attachment : attachments) {
            if (attachment == GL_COLOR || attachment == GL_COLOR_ATTACHMENT0)
                glClearBufferfv(GL_COLOR, 0, kMagenta.data());
            if (attachment == GL_DEPTH || attachment == GL_DEPTH_ATTACHMENT)
                glClearBufferfi(GL_DEPTH_STENCIL, 0, 0, 0);
        }
        glFinish();
    }
    glInvalidateFramebuffer(GL_FRAMEBUFFER, static_cast<GLsizei>(attachments.size()),
                            attachments.begin());
}

}  // namespace engine
