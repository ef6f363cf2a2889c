// The ground in play.
#include "Terrain.glsl"
