#pragma once

#include <optional>

#include "engine/base/Math.h"

namespace engine {

class RenderTexture;

/// Where draw calls go: a rectangle of a render texture or of the window. Borrowed for a call.
struct RenderTarget {
    /// The whole texture.
    RenderTarget(RenderTexture& whole);
    /// Null stands for the window.
    RenderTarget(RenderTexture* within, const Rect& pixels);

    void Bind() const;
    /// Of the texture or window.
    Vector2 WholeSize() const;
    /// Whether it leaves nothing out of the texture or window.
    bool IsWhole() const;
    /// Clears the depth, and the colour when one is given. The target must be bound.
    void Clear(const std::optional<Color>& color) const;
    /// Ends the drawing: from here on the texture shows it.
    void Finish() const;

    RenderTexture* texture;
    int left = 0;
    int bottom = 0;
    int width;
    int height;
};

}  // namespace engine
