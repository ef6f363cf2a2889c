// The end of a shader whose surface lets what is behind it show through.
#pragma blend alpha
#pragma depth read

#include "Surface.glsl"

#ifdef FRAGMENT
void main() {
    mediump vec4 color = SurfaceColor();
    result = vec4(Finished(color.rgb), color.a);
}
#endif
