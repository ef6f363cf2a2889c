#include "engine/post/RenderTarget.h"

#include <GLES3/gl32.h>

#include <algorithm>
#include <cmath>

#include "engine/draw/assets/RenderTexture.h"
#include "engine/system/Window.h"

namespace engine {

namespace {

/// The nearest pixel to an edge. One may lie outside the target, as far as drivers can follow.
int Pixel(float edge) {
    constexpr float kFarthest = 1 << 14;
    return ToInt(std::round(std::clamp(edge, -kFarthest, kFarthest)));
}

}  // namespace

RenderTarget::RenderTarget(RenderTexture& whole)
    : texture(&whole), width(whole.Width()), height(whole.Height()) {}

RenderTarget::RenderTarget(RenderTexture* within, const Rect& pixels)
    : texture(within),
      left(Pixel(pixels.x)),
      bottom(Pixel(pixels.y)),
      width(std::max(Pixel(pixels.x + pixels.width) - left, 0)),
      height(std::max(Pixel(pixels.y + pixels.height) - bottom, 0)) {}

void RenderTarget::Bind() const {
    texture != nullptr ? texture->BindTarget() : Window::BindTarget();
    glViewport(left, bottom, width, height);
}

Vector2 RenderTarget::WholeSize() const {
    return texture != nullptr ? Vector2(texture->Width(), texture->Height())
                              : Vector2(Window::Width(), Window::Height());
}

bool RenderTarget::IsWhole() const {
    const Vector2 whole = WholeSize();
    return left <= 0 && bottom <= 0 && static_cast<float>(left + width) >= whole.x &&
           static_cast<float>(bottom + height) >= whole.y;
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
