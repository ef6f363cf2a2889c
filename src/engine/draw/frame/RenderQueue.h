#pragma once

namespace engine {

/// The order of drawing; materials may take any number between.
namespace RenderQueue {
inline constexpr int kBackground = 1000;
inline constexpr int kGeometry = 2000;
inline constexpr int kCutOut = 2450;
inline constexpr int kSky = 2500;
// What lies flat on the ground is blended, but sorted like opaque things, to share calls.
inline constexpr int kBlobShadow = 2600;
inline constexpr int kGroundMark = 2650;
inline constexpr int kGroundLast = 2699;
// So are the bodies of effects, which lie under their additive light.
inline constexpr int kEffectBody = 2950;
inline constexpr int kTransparent = 3000;  // above the ground's queues, the farthest come first
inline constexpr int kOverlay = 4000;
}  // namespace RenderQueue

}  // namespace engine
