// A soft dark patch on the ground. It gives way where the shadow map draws the real shadow.
#pragma queue 2600
#pragma blend alpha
#pragma depth read

#include "Vertex.glsl"
#include "Shadow.glsl"

uniform vec4 _Color;         // = 1 1 1 1
uniform sampler2D _MainTex;  // = 1 1 1 1

VARYING mediump vec4 shade;
VARYING vec2 blobUv;

#ifdef VERTEX
void main() {
    vec3 at = WorldPosition(RowsToWorld());
    shade = color * _Color;
    shade.a *= FogAt(at).a * (1.0 - 0.6 * ShadowCoverageAt(at));
    blobUv = uv;
    gl_Position = view.worldToClip * vec4(at, 1);
}
#else
out mediump vec4 result;
void main() {
    result = shade;
#ifndef NO_MAIN_TEXTURE
    result *= texture(_MainTex, blobUv);
#endif
}
#endif
