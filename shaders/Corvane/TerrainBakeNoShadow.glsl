// A baked ground tile that is too far away for shadows.
#pragma queue 2100
#undef SHADOWS

#include "Scenery.glsl"
#include "Opaque.glsl"
