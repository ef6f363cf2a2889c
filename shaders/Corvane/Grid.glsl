// The debug view of blocked cells.
#pragma queue 2650
#pragma cull off
#define UNLIT

#include "Blended.glsl"
