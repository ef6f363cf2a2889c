// A ground tile whose layers were baked into `_MainTex`.
#pragma queue 2100

#include "Scenery.glsl"
#include "Opaque.glsl"
