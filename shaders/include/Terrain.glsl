// A ground tile of four layers. With _SPEC_FORBAKE_OFF it shows their bare colours, for a camera
// that bakes them into one texture; light, shadow and fog are added when that texture is drawn.
// The ground comes after what stands on it, so that its hidden pixels cost nothing.
#pragma queue 2100

#include "Splats.glsl"
#include "Scenery.glsl"
#include "Surface.glsl"

uniform vec4 m_uv_Splat0;  // = 1 1 0 0
uniform vec4 m_uv_Splat1;  // = 1 1 0 0
uniform vec4 m_uv_Splat2;  // = 1 1 0 0
uniform vec4 m_uv_Splat3;  // = 1 1 0 0

#ifdef FRAGMENT
void main() {
    mediump vec3 color = BlendedSplats(surfaceUv, mat4(m_uv_Splat0, m_uv_Splat1, m_uv_Splat2, m_uv_Splat3));
#ifndef _SPEC_FORBAKE_OFF
    color = Finished(color * surfaceColor.rgb);
#endif
    result = vec4(color, 1);
}
#endif
