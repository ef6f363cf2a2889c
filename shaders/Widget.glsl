// What widgets are drawn with: their texture in the colours of the vertices, without light and fog.
#pragma queue 3000
#pragma blend alpha
#pragma depth read
#pragma cull off

#include "Transform.glsl"

uniform vec4 _Color;         // = 1 1 1 1
uniform sampler2D _MainTex;  // = 1 1 1 1
uniform float _IsGrey;       // = 0

VARYING mediump vec4 tint;
VARYING vec2 at;

#ifdef VERTEX
void main() {
    tint = color * _Color;
    at = uv;
    gl_Position = view.worldToClip * vec4(WorldPosition(RowsToWorld()), 1);
}
#else
out mediump vec4 result;
void main() {
    result = texture(_MainTex, at) * tint;
    result.rgb = mix(result.rgb, vec3(dot(result.rgb, vec3(0.3, 0.59, 0.11))), _IsGrey);
}
#endif
