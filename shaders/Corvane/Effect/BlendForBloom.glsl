// Scales and combines the images of `AdvanceBloom`.
#include "Blit.glsl"

uniform sampler2D _ColorBuffer;  // = 1 1 1 1
uniform float _Intensity;

#ifdef FRAGMENT

vec4 Other() { return textureLod(_ColorBuffer, uv, 0.0); }
vec3 Glow() { return Source(uv).rgb * _Intensity; }

#if PASS == 0
void main() { result = vec4(Screen(Other().rgb, Glow()), Other().a); }

#elif PASS == 1
void main() { result = Other() + vec4(Glow(), 0); }

#elif PASS == 2
// Halves the size, and does not let small lights fade away.
void main() {
    vec2 reach = SourceTexel() * 0.5;
    vec2 across = vec2(reach.x, -reach.y);
    result = max(max(Source(uv - reach), Source(uv + reach)),
                 max(Source(uv - across), Source(uv + across)));
}

#elif PASS == 3
void main() { result = Source(uv) * Other(); }

#elif PASS == 6
void main() { result = Box(SourceTexel() * 0.5); }

#elif PASS == 7
#pragma blend multiply
void main() { result = Other(); }

#elif PASS == 9
#pragma blend add
void main() { result = vec4(Glow(), 1); }

#elif PASS == 10
#pragma blend max
void main() { result = Source(uv); }
#endif

#endif
