// The ground of a scene without lightmaps.
#include "Terrain.glsl"
