// A post-processing profile: bloom, colour grading and vignette.
#include "Blit.glsl"

uniform vec4 _Bloom;  // intensity, threshold, scatter
uniform vec4 _BloomColor;
uniform sampler2D _BloomTex;
uniform vec4 _Grading;  // exposure, contrast, saturation
uniform vec4 _ShadowColor;
uniform vec4 _HighlightColor;
uniform vec4 _Vignette;  // intensity, start
uniform vec4 _VignetteColor;

#ifdef FRAGMENT

#if PASS == 0
void main() {
    vec4 source = Source(uv);
    vec3 glow = textureLod(_BloomTex, uv, 0.0).rgb * _BloomColor.rgb * _Bloom.x;
    vec3 color = clamp(Screen(source.rgb * _Grading.x, glow), 0.0, 1.0);

    // An S curve, which leaves black and white where they are.
    color = mix(color, color * color * (3.0 - 2.0 * color), _Grading.y);
    float luminance = Luminance(color);
    color = mix(vec3(luminance), color, _Grading.z);
    color *= mix(_ShadowColor.rgb, _HighlightColor.rgb, smoothstep(0.1, 0.75, luminance));

    float corner = smoothstep(_Vignette.y, 1.05, length(uv - 0.5) * 1.4142);
    color = mix(color, _VignetteColor.rgb, corner * _Vignette.x);
    result = vec4(color + (Dither() - 0.5) / 300.0, source.a);
}

#elif PASS == 1
// The bright parts, with a soft knee below the threshold.
void main() {
    vec3 color = Box(SourceTexel()).rgb;
    float brightness = max(color.r, max(color.g, color.b));
    result = vec4(color * smoothstep(_Bloom.y - 0.12, _Bloom.y + 0.12, brightness), 1);
}

#elif PASS == 2
void main() { result = Box(SourceTexel()); }

#elif PASS == 3
#pragma blend alpha
void main() { result = vec4(Box(SourceTexel() * 0.75).rgb, _Bloom.z); }
#endif

#endif
