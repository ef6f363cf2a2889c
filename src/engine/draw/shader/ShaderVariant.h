#pragma once

#include <array>

namespace engine {

/// The keywords that the engine itself switches on for a draw call, as bits.
namespace ShaderVariant {
inline constexpr unsigned kSkinned = 1;
inline constexpr unsigned kOneBone = 2;
inline constexpr unsigned kLightmap = 4;
inline constexpr unsigned kShadows = 8;
inline constexpr unsigned kShadowCaster = 16;
inline constexpr unsigned kVertexLight = 32;
inline constexpr unsigned kNoMainTexture = 64;

/// In the order of the bits.
inline constexpr std::array kKeywords{"SKINNED",       "ONE_BONE",     "LIGHTMAP",       "SHADOWS",
                                      "SHADOW_CASTER", "VERTEX_LIGHT", "NO_MAIN_TEXTURE"};
}  // namespace ShaderVariant

}  // namespace engine
