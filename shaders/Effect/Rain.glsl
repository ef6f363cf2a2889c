// The drops in the meshes of `EffectRainManager`: thin streaks, of a brightness that `uv2` chooses.
#pragma queue 3000
#pragma blend alpha
#pragma depth read
#pragma cull off

#include "Vertex.glsl"

uniform vec4 _TintColor;  // = 0.82 0.88 1 0.6

VARYING vec2 inDrop;
VARYING float strength;

#ifdef VERTEX
void main() {
    vec3 worldPosition = WorldPosition(RowsToWorld());
    float far = distance(view.eye, worldPosition);
    inDrop = vec2(uv.x * 2.0 - 1.0, uv.y);
    // A drop right before the lens would be a bar across the screen.
    strength = (1.0 + uv2.x * 0.05 + uv2.y * 0.2) * smoothstep(1.5, 4.0, far) * Clearness(far);
    gl_Position = view.worldToClip * vec4(worldPosition, 1);
}
#else
out vec4 result;
void main() {
    // Never thinner than a pixel, but fainter in its place.
    float width = max(0.22, fwidth(inDrop.x));
    float across = max(1.0 - abs(inDrop.x) / width, 0.0) * sqrt(0.22 / width);
    float along = smoothstep(0.0, 0.1, inDrop.y) * (1.0 - inDrop.y);
    result = vec4(_TintColor.rgb, _TintColor.a * strength * across * along * 1.5);
}
#endif
