#pragma once

namespace engine {

/// The order of drawing; materials may take any number between.
namespace RenderQueue {
inline constexpr int kBackground = 1000;
inline constexpr int kGeometry = 2000;
inline constexpr int kCutOut = 2450;
inline constexpr int kSky = 2500;
inline constexpr int kTransparent = 3000;  // from above the sky on, the farthest come first
inline constexpr int kOverlay = 4000;
}  // namespace RenderQueue

}  // namespace engine
