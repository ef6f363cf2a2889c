// The shader of `AdvanceDepthOfField`. Alpha is the circle of confusion (CoC): 0 sharp, 1 as blurred
// as can be.
#include "Blit.glsl"
#include "Depth.glsl"

uniform vec4 _CurveParams;  // one, focal size, how fast the blur grows, focal depth
uniform vec4 _Offsets;      // direction times width, least CoC, width
uniform sampler2D _FgOverlap;
uniform sampler2D _LowRez;
uniform float _BlurScreenIntensity;

#ifdef FRAGMENT

const float kTexelsPerWidth = 1.5;

// `side` is 1 for what lies behind the focus, -1 for what lies before it.
float Coc(float side) {
    float depth = Depth01(RawDepth(uv));
    float defocus = side * (depth - _CurveParams.w) / (depth + 1e-5);
    return clamp(min(_CurveParams.z, 1e4) * defocus - _CurveParams.y, 0.0, 1.0);
}

float ForegroundCoc() { return textureLod(_FgOverlap, uv, 0.0).a; }

// A sample counts as far as it is blurred itself, so that sharp things get no halo. Very bright
// ones are limited, or the pattern of the samples would show.
void Gather(vec2 at, float coc, inout vec4 sum) {
    vec4 other = Source(at);
    sum += vec4(min(other.rgb, 1.6), 1) * clamp(other.a * 2.0 / coc, 0.0, 1.0);
}

// Samples on a spiral that covers the unit disc evenly.
vec2 InDisc(int i, int count) {
    float turn = float(i) * 2.39996;
    return vec2(cos(turn), sin(turn)) * sqrt((float(i) + 0.5) / float(count));
}

vec4 DiscBlur(int count) {
    vec4 middle = Source(uv);
    if (middle.a < _Offsets.z) return middle;
    vec2 radius = SourceTexel() * middle.a * _Offsets.w * kTexelsPerWidth;
    vec4 sum = vec4(middle.rgb, 1);
    for (int i = 0; i < count; ++i) Gather(uv + InDisc(i, count) * radius, middle.a, sum);
    return vec4(sum.rgb / sum.a, middle.a);
}

vec4 LineBlur() {
    vec4 middle = Source(uv);
    vec2 reach = SourceTexel() * middle.a * _Offsets.xy * kTexelsPerWidth;
    vec4 sum = vec4(middle.rgb, 1);
    for (int i = 0; i < 10; ++i) Gather(uv + reach * (float(i) / 4.5 - 1.0), middle.a + 1e-3, sum);
    return vec4(sum.rgb / sum.a, middle.a);
}

vec4 Composed(vec3 blurred) {
    vec4 sharp = Source(uv);
    float texels = max(sharp.a, ForegroundCoc()) * _Offsets.w * kTexelsPerWidth;
    return vec4(mix(sharp.rgb, blurred, smoothstep(0.4, 2.0, texels)), 1);
}

vec3 LowRez(vec2 offset) {
    return textureLod(_LowRez, uv + offset / vec2(textureSize(_LowRez, 0)), 0.0).rgb;
}

#if PASS == 0
#pragma write alpha
void main() { result = vec4(Coc(1.0)); }

#elif PASS == 13
#pragma write alpha
void main() { result = vec4(max(Coc(1.0), ForegroundCoc())); }

#elif PASS == 4
void main() { result = vec4(Coc(-1.0)); }

#elif PASS == 2
// Lets the foreground's CoC reach over its outline.
void main() { result = max(Source(uv), Gaussian(_Offsets.xy * SourceTexel() * 0.5) * 1.3); }

#elif PASS == 3
#pragma write alpha
#pragma blend max
void main() { result = Source(uv); }

#elif PASS == 16
void main() { result = vec4(Source(uv).aaa, 1); }

#elif PASS == 6
// Halves the size, and keeps sharp things out of blurred texels.
void main() {
    vec2 reach = SourceTexel() * 0.5;
    vec4 sum = vec4(0);
    float coc = 0.0;
    for (int i = 0; i < 4; ++i) {
        vec4 each = Source(uv + reach * (vec2(i & 1, i >> 1) * 2.0 - 1.0));
        sum += vec4(each.rgb, 1) * (each.a + 0.01);
        coc = max(coc, each.a);
    }
    result = vec4(sum.rgb / sum.a, coc);
}

#elif PASS == 15
void main() { result = Box(SourceTexel()); }

#elif PASS == 19
void main() { result = Gaussian(_Offsets.xy * SourceTexel()); }

#elif PASS == 11
void main() { result = DiscBlur(12); }

#elif PASS == 17
void main() { result = DiscBlur(40); }

#elif PASS == 23
void main() {
    vec2 radius = SourceTexel() * _BlurScreenIntensity * _Offsets.w * kTexelsPerWidth * 2.0;
    vec3 sum = vec3(0);
    for (int i = 0; i < 28; ++i) sum += Source(uv + InDisc(i, 28) * radius).rgb;
    result = vec4(sum / 28.0, 1);
}

#elif PASS == 5
void main() { result = LineBlur(); }

#elif PASS == 20
void main() { result = vec4(Source(uv).rgb, 1); }

#elif PASS == 21
#pragma blend alpha
void main() {
    result = LineBlur();
    result.a = smoothstep(0.0, 0.5, result.a * _Offsets.w);
}

#elif PASS == 9 || PASS == 12
void main() { result = Composed(LowRez(vec2(0))); }

#elif PASS == 18
void main() {
    result = Composed((LowRez(vec2(0.5, 0.25)) + LowRez(vec2(-0.25, 0.5)) + LowRez(vec2(-0.5, -0.25)) +
                       LowRez(vec2(0.25, -0.5))) * 0.25);
}
#endif

#endif
