#pragma queue 3000

#include "Blended.glsl"
