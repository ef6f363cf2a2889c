// Streaks away from the middle of the image, blended over the frames before.
#pragma blend alpha

#include "Blit.glsl"

uniform float _fSampleDist;
uniform float _fSampleStrength;

#ifdef FRAGMENT
void main() {
    const int kSamples = 8;
    vec2 inwards = 0.5 - uv;
    // The middle stays sharp; the strength says how soon the blur sets in.
    float amount = clamp(length(inwards) * _fSampleStrength, 0.0, 1.0);
    vec2 stride = inwards * amount * _fSampleDist * 0.25 / float(kSamples);
    vec2 at = uv + stride * Dither();
    vec3 sum = vec3(0);
    for (int i = 0; i < kSamples; ++i, at += stride) sum += Source(at).rgb;
    result = vec4(sum / float(kSamples), mix(1.0, 0.6, amount));
}
#endif
