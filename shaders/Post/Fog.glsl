// The shader for `FogEffect`. The colour's alpha is how much the thickest fog hides.
#include "Blit.glsl"
#include "Depth.glsl"

uniform float _EnableDistanceFog;
uniform float _FogStart;
uniform float _FogEnd;
uniform float _FogHeight;
uniform float _FogDensity;
uniform mat4 _InvViewProj;
uniform vec4 _FogColor;
uniform float _InvertYAxis;

#ifdef FRAGMENT
void main() {
    vec2 at = vec2(uv.x, mix(uv.y, 1.0 - uv.y, _InvertYAxis));
    float raw = RawDepth(at);
    float fog;
    if (_EnableDistanceFog > 0.0) {
        fog = (EyeDepth(raw) - _FogStart) / max(_FogEnd - _FogStart, 0.001);
    } else {
        vec4 point = _InvViewProj * vec4(vec3(at, raw) * 2.0 - 1.0, 1);
        fog = 1.0 - exp(-_FogDensity * max(_FogHeight - point.y / point.w, 0.0));
    }
    vec4 source = Source(uv);
    result = vec4(mix(source.rgb, _FogColor.rgb, clamp(fog, 0.0, 1.0) * _FogColor.a), source.a);
}
#endif
