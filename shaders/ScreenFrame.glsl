// The dark frame that a map puts round the screen: a widget that leaves the middle clear.
#pragma queue 3000
#pragma blend alpha
#pragma depth read
#pragma cull off

#include "Transform.glsl"

uniform vec4 _TintColor;  // = 0 0 0 1

VARYING vec2 at;

#ifdef VERTEX
void main() {
    at = uv * 2.0 - 1.0;
    gl_Position = view.worldToClip * vec4(WorldPosition(RowsToWorld()), 1);
}
#else
out vec4 result;
void main() {
    result = vec4(_TintColor.rgb, _TintColor.a * smoothstep(0.45, 1.35, length(at)));
}
#endif
