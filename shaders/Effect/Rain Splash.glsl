// The splashes in the meshes of `EffectRainsplashManager`: rings that spread, each in a rhythm that
// `uv2` chooses.
#pragma queue 2950
#pragma blend alpha
#pragma depth read
#pragma cull off

#include "Vertex.glsl"

uniform vec4 _TintColor;  // = 0.82 0.88 1 0.5

VARYING vec2 inSplash;
VARYING float age;
VARYING float strength;

#ifdef VERTEX
void main() {
    vec3 worldPosition = WorldPosition(RowsToWorld());
    inSplash = uv * 2.0 - 1.0;
    age = fract(view.time * (1.6 + uv2.y) + uv2.x);
    strength = (1.0 - age) * Clearness(distance(view.eye, worldPosition));
    gl_Position = view.worldToClip * vec4(worldPosition, 1);
}
#else
out vec4 result;
void main() {
    float ring = 1.0 - smoothstep(0.0, 0.16, abs(length(inSplash) - 0.84 * sqrt(age)));
    result = vec4(_TintColor.rgb, _TintColor.a * strength * ring);
}
#endif
