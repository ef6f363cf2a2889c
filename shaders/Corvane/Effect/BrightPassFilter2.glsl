// Keeps what is brighter than a threshold: one number in pass 0, one for each colour in pass 1.
#include "Blit.glsl"

uniform vec4 _Threshhold;

#ifdef FRAGMENT

#if PASS == 0
void main() { result = vec4(max(Source(uv).rgb - _Threshhold.x, 0.0), 1); }

#elif PASS == 1
void main() { result = vec4(max(Source(uv).rgb - _Threshhold.rgb, 0.0), 1); }
#endif

#endif
