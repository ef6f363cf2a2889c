// Fire, magic and light beams: brightens what is behind it.
#pragma queue 3000
#pragma blend add
#pragma depth read
#pragma cull off

#include "Effect.glsl"
