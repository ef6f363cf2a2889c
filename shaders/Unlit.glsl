#define UNLIT
#include "Opaque.glsl"
