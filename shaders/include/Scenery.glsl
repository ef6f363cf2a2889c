// Adds to Surface.glsl: the brightness, saturation and contrast that cutscenes give all scenery, as
// global values.
#define SCENERY

#include "Light.glsl"

uniform float _Brightness;  // = 1
uniform float _Saturation;  // = 1
uniform float _Contrast;    // = 1

vec3 Adjusted(vec3 color) {
    vec3 saturated = mix(vec3(Luminance(color)), color * _Brightness, _Saturation);
    return mix(vec3(0.5), saturated, _Contrast);
}
