// Blends the normal maps of a ground tile's layers into one, on a quad before a camera.
#pragma cull off

#include "Transform.glsl"
#include "Splats.glsl"

uniform vec4 _Splat0Place;  // = 1 1 0 0
uniform vec4 _Splat1Place;  // = 1 1 0 0
uniform vec4 _Splat2Place;  // = 1 1 0 0
uniform vec4 _Splat3Place;  // = 1 1 0 0

VARYING vec2 tileUv;

#ifdef VERTEX
void main() {
    tileUv = uv;
    gl_Position = view.worldToClip * vec4(WorldPosition(RowsToWorld()), 1);
}
#else
out vec4 result;
void main() {
    vec3 mixed = BlendedSplats(tileUv, mat4(_Splat0Place, _Splat1Place, _Splat2Place, _Splat3Place));
    result = vec4(normalize(mixed * 2.0 - 1.0) * 0.5 + 0.5, 1);
}
#endif
