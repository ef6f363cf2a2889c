// The shader of `Bloom`.
#include "Blit.glsl"

uniform vec4 _Parameter;  // blur size, nothing, threshold, intensity
uniform sampler2D _Bloom;

#ifdef FRAGMENT

vec2 Stride() { return SourceTexel() * _Parameter.x * 3.0; }

#if PASS == 0
void main() { result = Source(uv) + vec4(textureLod(_Bloom, uv, 0.0).rgb * _Parameter.w, 0); }

#elif PASS == 1
void main() { result = max(Box(SourceTexel()) - _Parameter.z, 0.0); }

#elif PASS == 2
void main() { result = Gaussian(vec2(0, Stride().y)); }

#elif PASS == 3
void main() { result = Gaussian(vec2(Stride().x, 0)); }
#endif

#endif
