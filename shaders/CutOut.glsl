// Leaves, grass and fences: what is thinner than the cut-off is not there. Seen from both sides.
#pragma queue 2450
#pragma cull off

#include "Scenery.glsl"
#include "Surface.glsl"

instanced float _Cutoff;  // = 0.5

#ifdef FRAGMENT
void main() {
    mediump vec4 color = SurfaceColor();
    if (color.a < _Cutoff) discard;
    result = vec4(Finished(color.rgb), 1);
}
#endif
