#include "Opaque.glsl"
