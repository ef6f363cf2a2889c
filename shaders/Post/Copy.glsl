// A blit without a material.
#include "Blit.glsl"

uniform vec4 _MainTexPlace;  // = 1 1 0 0

#ifdef FRAGMENT
void main() { result = Source(uv * _MainTexPlace.xy + _MainTexPlace.zw); }
#endif
