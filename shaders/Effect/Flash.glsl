// A short light that is not hidden by the body in which it stands.
#pragma queue 3010
#pragma blend add
#pragma depth off
#pragma cull off

#include "Effect.glsl"
