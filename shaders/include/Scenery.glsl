// Adds to Surface.glsl: the brightness, saturation and contrast that cutscenes give all scenery, as
// global values.
#define SCENERY

#include "Light.glsl"

uniform mediump float _Brightness;  // = 1
uniform mediump float _Saturation;  // = 1
uniform mediump float _Contrast;    // = 1

mediump vec3 Adjusted(mediump vec3 color) {
    mediump vec3 saturated = mix(vec3(Luminance(color)), color * _Brightness, _Saturation);
    return mix(vec3(0.5), saturated, _Contrast);
}
