// The blur of `AdvanceBloom`, and its streaks.
#include "Blit.glsl"

uniform vec4 _Offsets;
uniform vec4 _Threshhold;
uniform vec4 _TintColor;
uniform float _Saturation;
uniform float _StretchWidth;

#ifdef FRAGMENT

#if PASS == 1
// Draws lights out into streaks that fade towards their ends.
void main() {
    vec2 stride = _Offsets.xy * _StretchWidth;
    result = Source(uv);
    for (float i = 1.0; i <= 4.0; ++i) {
        result = max(result, max(Source(uv - stride * i), Source(uv + stride * i)) * (1.0 - 0.17 * i));
    }
}

#elif PASS == 2
// The cores of the lights: what stands out across the streaks' direction.
void main() {
    vec2 across = vec2(-_Offsets.y, _Offsets.x) * SourceTexel() * 3.0;
    vec3 middle = Source(uv).rgb;
    vec3 ridge = middle - max(Source(uv - across), Source(uv + across)).rgb;
    result = vec4(max(ridge, 0.0) * 4.0 * step(_Threshhold.x, Luminance(middle)), 1);
}

#elif PASS == 3
void main() {
    vec3 color = Source(uv).rgb;
    result = vec4(mix(vec3(Luminance(color)), color, _Saturation) * _TintColor.rgb, 1);
}

#elif PASS == 4
void main() { result = Gaussian(_Offsets.xy * 0.5); }
#endif

#endif
