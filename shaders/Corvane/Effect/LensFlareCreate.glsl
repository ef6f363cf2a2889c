// Adds four ghosts of each light, mirrored through the middle of the image.
#pragma blend add

#include "Blit.glsl"

uniform vec4 colorA;
uniform vec4 colorB;
uniform vec4 colorC;
uniform vec4 colorD;

#ifdef FRAGMENT

vec3 Ghost(float scale, vec4 color) {
    vec2 at = (uv - 0.5) * scale;
    float inside = 1.0 - smoothstep(0.42, 0.5, max(abs(at.x), abs(at.y)));
    return Source(at + 0.5).rgb * color.rgb * color.a * inside;
}

void main() {
    vec3 ghosts = Ghost(-0.7, colorA) + Ghost(-1.3, colorB) + Ghost(-2.6, colorC) + Ghost(2.1, colorD);
    result = vec4(ghosts, 1);
}

#endif
