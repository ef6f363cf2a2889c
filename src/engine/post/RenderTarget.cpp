#include "engine/post/RenderTarget.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <cmath>

#include "engine/draw/assets/RenderTexture.h"
#include "engine/system/Window.h"

namespace engine {

RenderTarget::RenderTarget(RenderTexture& whole)
    : texture(&whole), width(whole.Width()), height(whole.Height()) {}

RenderTarget::RenderTarget(RenderTexture* within, const Rect& pixels)
    : texture(within),
      left(ToInt(std::round(pixels.x))),
      bottom(ToInt(std::round(pixels.y))),
      width(std::max(ToInt(std::round(pixels.x + pixels.width)) - left, 0)),
      height(std::max(ToInt(std::round(pixels.y + pixels.height)) - bottom, 0)) {}

void RenderTarget::Bind() const {
    texture != nullptr ? texture->BindTarget() : Window::BindTarget();
    glViewport(left, bottom, width, height);
}

bool RenderTarget::IsWhole() const {
    const int fullWidth = texture != nullptr ? texture->Width() : Window::Width();
    const int fullHeight = texture != nullptr ? texture->Height() : Window::Height();
    return left <= 0 && bottom <= 0 && left + width >= fullWidth && bottom + height >= fullHeight;
}

void RenderTarget::Clear(const std::optional<Color>& color) const {
    glScissor(left, bottom, width, height);
    glEnable(GL_SCISSOR_TEST);
    glDepthMask(GL_TRUE);
    if (color) glClearColor(color->r, color->g, color->b, color->a);
    // The unused stencil shares its memory with the depth, and keeping it would take a read.
    glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT | (color ? GL_COLOR_BUFFER_BIT : 0u));
    glDisable(GL_SCISSOR_TEST);
}

void RenderTarget::Finish() const {
    if (texture != nullptr) texture->Finish();
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
}

}  // namespace engine
