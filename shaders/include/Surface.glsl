// The usual surface: a colour, a texture and the colours of the vertices. With UNLIT it shines by
// itself.

#include "Vertex.glsl"
#include "Light.glsl"

uniform vec4 _Color;          // = 1 1 1 1
uniform sampler2D _MainTex;   // = 1 1 1 1
uniform vec4 _MainTexPlace;   // = 1 1 0 0
uniform float _IsGrey;        // = 0

VARYING vec3 worldPosition;
VARYING vec3 worldNormal;
VARYING vec4 surfaceColor;
VARYING vec2 surfaceUv;

#ifdef VERTEX

void main() {
    mat3x4 rows = RowsToWorld();
    worldPosition = WorldPosition(rows);
    worldNormal = WorldNormal(rows);
    surfaceColor = color * _Color;
    surfaceUv = uv * _MainTexPlace.xy + _MainTexPlace.zw;
    gl_Position = view.worldToClip * vec4(worldPosition, 1);
}

#else

vec4 SurfaceColor() { return texture(_MainTex, surfaceUv) * surfaceColor; }

vec3 Finished(vec3 color) {
#ifndef UNLIT
    vec3 normal = normalize(worldNormal);
    color = Lit(color, gl_FrontFacing ? normal : -normal);
#endif
    color = mix(color, vec3(dot(color, vec3(0.3, 0.59, 0.11))), _IsGrey);
    return AddFog(color, worldPosition);
}

#endif
