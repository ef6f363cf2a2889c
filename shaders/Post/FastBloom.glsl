// The shader for `FastBloomEffect`. A factor of a half takes its image as it is.
#include "Blit.glsl"

uniform vec4 _colorThreshold;
uniform vec4 _offsets;  // in texels
uniform sampler2D _BlurTex;
uniform vec4 _bloomColor;
uniform float _bloomFactor;
uniform float _originalFactor;

#ifdef FRAGMENT

#if PASS == 0
void main() { result = vec4(max(Source(uv).rgb - _colorThreshold.rgb, 0.0), 1); }

#elif PASS == 1
void main() { result = Gaussian(_offsets.xy * SourceTexel()); }

#elif PASS == 2
void main() {
    vec4 source = Source(uv);
    vec3 glow = textureLod(_BlurTex, uv, 0.0).rgb * _bloomColor.rgb;
    result = vec4(2.0 * (source.rgb * _originalFactor + glow * _bloomFactor), source.a);
}
#endif

#endif
