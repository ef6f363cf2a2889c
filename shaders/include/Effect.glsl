// What particles, trails and other effects share: a texture in the colours of the vertices and a
// tint, without light.

#include "Vertex.glsl"

uniform vec4 _TintColor;      // = 1 1 1 1
uniform sampler2D _MainTex;   // = 1 1 1 1
uniform vec4 _MainTexPlace;   // = 1 1 0 0

VARYING mediump vec4 tint;
VARYING vec2 surfaceUv;

#ifdef VERTEX

void main() {
    vec3 worldPosition = WorldPosition(RowsToWorld());
    tint = color * _TintColor;
    surfaceUv = uv * _MainTexPlace.xy + _MainTexPlace.zw;
#ifdef FULL_SCREEN
    gl_Position = vec4(uv * 2.0 - 1.0, 0, 1);
#else
    gl_Position = view.worldToClip * vec4(worldPosition, 1);
    // Fading out in fog suits every way of blending. The windows' camera has no perspective, and
    // no fog.
    bool hasPerspective = transpose(view.worldToClip)[3].xyz != vec3(0);
    if (hasPerspective) tint.a *= Clearness(distance(view.eye, worldPosition));
#endif
}

#else

out mediump vec4 result;
void main() { result = texture(_MainTex, surfaceUv) * tint; }

#endif
