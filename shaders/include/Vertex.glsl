// What a shader for things in the world starts from.

#include "Transform.glsl"
#include "Fog.glsl"
