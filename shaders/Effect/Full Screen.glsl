// Fades and flashes: a quad covers the whole image, wherever it stands. It must be large enough
// to be in the camera's sight.
#pragma queue 4000
#pragma blend alpha
#pragma depth off
#pragma cull off

#define FULL_SCREEN
#include "Effect.glsl"
