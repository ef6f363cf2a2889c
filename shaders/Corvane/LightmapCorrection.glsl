// Lifts the darkest parts of a lightmap, which small displays would show as black.
#include "Blit.glsl"

uniform float _LightmapGamma;  // = 0.92

#ifdef FRAGMENT
void main() { result = vec4(pow(Source(uv).rgb, vec3(_LightmapGamma)), Source(uv).a); }
#endif
