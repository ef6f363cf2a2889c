// Smoke, dust and afterimages: covers what is behind it as far as its alpha says.
#pragma queue 3000
#pragma blend alpha
#pragma depth read
#pragma cull off

#include "Effect.glsl"
