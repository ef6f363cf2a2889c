// Fire, magic and light beams: brightens what is behind it.
#pragma queue 3000
#pragma blend add
#pragma depth read
#pragma cull off

#include "Vertex.glsl"

uniform vec4 _TintColor;      // = 1 1 1 1
uniform sampler2D _MainTex;   // = 1 1 1 1
uniform vec4 _MainTexPlace;   // = 1 1 0 0

VARYING vec3 worldPosition;
VARYING vec4 glow;
VARYING vec2 surfaceUv;

#ifdef VERTEX
void main() {
    worldPosition = WorldPosition(RowsToWorld());
    glow = color * _TintColor;
    surfaceUv = uv * _MainTexPlace.xy + _MainTexPlace.zw;
    gl_Position = view.worldToClip * vec4(worldPosition, 1);
}
#else
out vec4 result;
void main() {
    result = texture(_MainTex, surfaceUv) * glow;
    result.a *= Clearness(distance(view.eye, worldPosition));
}
#endif
