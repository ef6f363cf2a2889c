// The end of a shader whose surface covers what is behind it.

#include "Surface.glsl"

#ifdef FRAGMENT
void main() { result = vec4(Finished(SurfaceColor().rgb), 1); }
#endif
