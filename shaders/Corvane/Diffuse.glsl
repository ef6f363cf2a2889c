// Scenery.
#include "Scenery.glsl"
#include "Opaque.glsl"
