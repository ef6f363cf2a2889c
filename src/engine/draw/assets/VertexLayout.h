#pragma once

namespace engine {

/// The places of a vertex's values in every shader; shaders/include/Transform.glsl names them.
namespace VertexLayout {
inline constexpr unsigned kPosition = 0;
inline constexpr unsigned kNormal = 1;
inline constexpr unsigned kTangent = 2;
inline constexpr unsigned kColor = 3;
inline constexpr unsigned kUv = 4;
inline constexpr unsigned kUv2 = 5;
inline constexpr unsigned kUv3 = 6;
inline constexpr unsigned kBones = 7;
inline constexpr unsigned kWeights = 8;
inline constexpr unsigned kInstance = 9;  // and those after it
inline constexpr unsigned kInstanceCount = 7;
}  // namespace VertexLayout

}  // namespace engine
