// A character whose silhouette shows through the scenery before it. It comes after all that is
// opaque, and the silhouette before the body, which would otherwise hide parts of itself.
#pragma queue 2480

#include "Character.glsl"
#include "Specular.glsl"
#include "Surface.glsl"

uniform vec4 _OccludedColor;  // = 0.45 0.75 1 0.45

#if PASS == 0
#pragma blend alpha
#pragma depth behind
#ifdef FRAGMENT
void main() { result = _OccludedColor; }
#endif

#elif PASS == 1
#ifdef FRAGMENT
void main() { result = vec4(Finished(SurfaceColor().rgb), 1); }
#endif
#endif
