// A baked ground tile with a normal map and a highlight.
#pragma queue 2100

#include "Scenery.glsl"
#include "Specular.glsl"
#include "Opaque.glsl"
