// The debug view of a floor, which shows through the floors above it.
#pragma queue 2650
#pragma cull off
#define UNLIT

#include "Blended.glsl"
#pragma depth off
