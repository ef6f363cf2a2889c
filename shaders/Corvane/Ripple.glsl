// A ring on the water, grown by `_Scale`. A `_Color` of a half leaves the texture as it is.
#pragma queue 2901
#pragma blend alpha
#pragma depth read

#include "Vertex.glsl"

uniform sampler2D _MainTex;  // = 0 0 0 0
uniform vec4 _Color;         // = 0.5 0.5 0.5 1
uniform float _Scale;        // = 1

VARYING vec2 surfaceUv;
VARYING float clearness;

#ifdef VERTEX
void main() {
    vec3 worldPosition = vec4(position * _Scale, 1) * RowsToWorld();
    surfaceUv = uv;
    clearness = Clearness(distance(view.eye, worldPosition));
    gl_Position = view.worldToClip * vec4(worldPosition, 1);
}
#else
out vec4 result;
void main() { result = texture(_MainTex, surfaceUv) * _Color * vec4(2, 2, 2, clearness); }
#endif
