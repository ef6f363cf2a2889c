// Scenery with a normal map and a highlight.
#include "Scenery.glsl"
#include "Specular.glsl"
#include "Opaque.glsl"
