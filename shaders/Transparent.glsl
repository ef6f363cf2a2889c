#pragma queue 3000
#pragma blend alpha
#pragma depth read

#include "Surface.glsl"

#ifdef FRAGMENT
out vec4 result;
void main() {
    vec4 color = SurfaceColor();
    result = vec4(Finished(color.rgb), color.a);
}
#endif
