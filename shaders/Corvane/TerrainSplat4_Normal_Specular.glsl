// The ground with a normal map and a highlight.
#include "Specular.glsl"
#include "Terrain.glsl"
