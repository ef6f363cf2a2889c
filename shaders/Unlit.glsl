#define UNLIT
#include "Surface.glsl"

#ifdef FRAGMENT
out vec4 result;
void main() { result = vec4(Finished(SurfaceColor().rgb), 1); }
#endif
