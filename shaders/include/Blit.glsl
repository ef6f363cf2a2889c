// The vertex stage of a blit, one triangle over the whole target, and what its passes share.

precision highp float;
precision highp int;
precision mediump sampler2D;  // bright colours need more than the default

uniform sampler2D _MainTex;  // = 0 0 0 1

VARYING vec2 uv;

#ifdef VERTEX

#ifndef OWN_VERTICES
void main() {
    uv = vec2(gl_VertexID & 1, gl_VertexID >> 1) * 2.0;
    gl_Position = vec4(uv * 2.0 - 1.0, 0, 1);
}
#endif

#else

out vec4 result;

mediump vec4 Source(vec2 at) { return textureLod(_MainTex, at, 0.0); }
vec2 SourceTexel() { return 1.0 / vec2(textureSize(_MainTex, 0)); }
mediump float Luminance(mediump vec3 color) { return dot(color, vec3(0.3, 0.59, 0.11)); }

// Adds light that fades out towards white, where a sum would clip.
mediump vec3 Screen(mediump vec3 color, mediump vec3 light) { return color + light * max(1.0 - color, 0.0); }

// The average of four samples, `reach` away in the diagonals.
mediump vec4 Box(vec2 reach) {
    return (Source(uv - reach) + Source(uv + reach) + Source(uv + vec2(reach.x, -reach.y)) +
            Source(uv + vec2(-reach.x, reach.y))) * 0.25;
}

// A Gaussian blur along one line, of seven samples that lie `stride` apart.
mediump vec4 Gaussian(vec2 stride) {
    return Source(uv) * 0.24 + (Source(uv - stride) + Source(uv + stride)) * 0.2 +
           (Source(uv - stride * 2.0) + Source(uv + stride * 2.0)) * 0.125 +
           (Source(uv - stride * 3.0) + Source(uv + stride * 3.0)) * 0.055;
}

// 0 to 1, and far apart in neighbouring pixels.
float Dither() {
    return fract(52.9829189 * fract(dot(gl_FragCoord.xy, vec2(0.06711056, 0.00583715))));
}

#endif
