// Bokeh: pass 0 moves bright, blurred points from the image into a buffer, and passes 1 and 2 draw
// each of them as a sprite of the size of its circle of confusion.
#pragma version 320

#if PASS == 1 || PASS == 2
#pragma blend add
#define OWN_VERTICES
#endif

#include "Blit.glsl"

uniform sampler2D _BlurredColor;
uniform sampler2D _FgCocMask;
uniform float _SpawnHeuristic;
uniform vec4 _BokehParams;  // scale, intensity, threshold, blur width
uniform vec4 _Screen;       // the size of a texel, blur width

struct Point {
    float u, v, coc;
    float r, g, b, a;
};

#if PASS == 0

#ifdef FRAGMENT
layout(std430, binding = 0) buffer pointBuffer {
    uint count;
    Point points[];
};

void main() {
    result = Source(uv);
    // The least round it: the smoothed outline of a sharp thing has the depth of what is behind.
    vec2 texel = SourceTexel();
    float behind = min(min(Source(uv - texel).a, Source(uv + texel).a),
                       min(Source(uv + texel * vec2(1, -1)).a, Source(uv - texel * vec2(1, -1)).a));
    float coc = max(behind, textureLod(_FgCocMask, uv, 0.0).a);
    vec3 around = textureLod(_BlurredColor, uv, 0.0).rgb;
    float luminance = Luminance(result.rgb);
    if (coc * _BokehParams.w < 1.0 || luminance < _BokehParams.z ||
        luminance - Luminance(around) < _SpawnHeuristic) {
        return;
    }
    uint place = atomicAdd(count, 1u);
    uint room = uint(points.length());
    if (place >= room) {
        atomicMin(count, room);
        return;
    }
    vec3 light = max(result.rgb - around * 0.5, 0.0);
    points[place] = Point(uv.x, uv.y, coc, light.r, light.g, light.b, 1.0);
    result.rgb -= light;
}
#endif

#else

VARYING vec3 light;

#ifdef VERTEX
layout(std430, binding = 0) readonly buffer pointBuffer {
    uint count;
    Point points[];
};

void main() {
    Point point = points[gl_VertexID];
    gl_Position = vec4(point.u * 2.0 - 1.0, point.v * 2.0 - 1.0, 0, 1);
    gl_PointSize = clamp(point.coc * _Screen.z * _BokehParams.x * 4.0, 2.0, 64.0);
    // The point's light is spread over the sprite.
    light = vec3(point.r, point.g, point.b) * _BokehParams.y * 1.3 / (gl_PointSize * gl_PointSize);
}
#else
void main() {
    bool hasSprite = textureSize(_MainTex, 0).x > 1;
    float radius = length(gl_PointCoord * 2.0 - 1.0);
    float disc = (1.0 - smoothstep(0.85, 1.0, radius)) * (0.8 + 0.3 * radius);
    vec3 shape = hasSprite ? Source(vec2(gl_PointCoord.x, 1.0 - gl_PointCoord.y)).rgb : vec3(disc);
    result = vec4(light * shape, 1);
}
#endif

#endif
