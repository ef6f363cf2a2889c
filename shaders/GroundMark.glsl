// Selection rings, warning areas and whatever else lies flat on the ground.
#pragma queue 2650
#pragma cull off
#define UNLIT

#include "Blended.glsl"
