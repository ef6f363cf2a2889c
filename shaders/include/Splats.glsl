// Up to four texture layers, weighted by the channels of a control texture.

#include "View.glsl"

uniform sampler2D _Control;  // = 1 0 0 0
uniform sampler2D _Splat0;   // = 1 1 1 1
uniform sampler2D _Splat1;   // = 1 1 1 1
uniform sampler2D _Splat2;   // = 1 1 1 1
uniform sampler2D _Splat3;   // = 1 1 1 1

// A column of `places` is the tiling and the offset of a layer.
mediump vec3 BlendedSplats(vec2 uv, mat4 places) {
    mediump vec4 weight = texture(_Control, uv);
    weight /= max(dot(weight, vec4(1)), 1e-3);
    return texture(_Splat0, uv * places[0].xy + places[0].zw).rgb * weight.r +
           texture(_Splat1, uv * places[1].xy + places[1].zw).rgb * weight.g +
           texture(_Splat2, uv * places[2].xy + places[2].zw).rgb * weight.b +
           texture(_Splat3, uv * places[3].xy + places[3].zw).rgb * weight.a;
}
