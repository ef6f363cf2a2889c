// Adds to Surface.glsl, while REALTIME_LIGHTING_ON: a normal map and the sun's highlight.

#include "View.glsl"

uniform sampler2D _BumpSplat_New;   // = 0.5 0.5 1 1
uniform vec4 _BumpSplat_NewPlace;   // = 1 1 0 0
uniform float _Shininess;           // = 0.3
uniform float _Glossiness;          // = 0.4
uniform vec4 _WorldSpaceLight;      // towards the light of the highlight; zero: the sun
uniform vec4 _WorldSpaceLightColor;

#if defined(REALTIME_LIGHTING_ON) && defined(FRAGMENT)
#define SPECULAR

// The tangents follow from how position and texture coordinates change across the pixel.
vec3 BumpedNormal(vec3 normal, vec3 at, vec2 uv) {
    uv = uv * _BumpSplat_NewPlace.xy + _BumpSplat_NewPlace.zw;
    vec3 right = dFdx(at), up = dFdy(at);
    vec2 uvRight = dFdx(uv), uvUp = dFdy(uv);
    float side = sign(uvRight.x * uvUp.y - uvRight.y * uvUp.x);
    vec3 tangent = (right * uvUp.y - up * uvRight.y) * side;
    vec3 bitangent = (up * uvRight.x - right * uvUp.x) * side;
    float scale = inversesqrt(max(dot(tangent, tangent), dot(bitangent, bitangent)) + 1e-30);
    vec3 bump = texture(_BumpSplat_New, uv).xyz * 2.0 - 1.0;
    return normalize((tangent * bump.x + bitangent * bump.y) * scale + normal * bump.z);
}

mediump vec3 Highlight(vec3 normal, vec3 at) {
    bool isGiven = _WorldSpaceLight.xyz != vec3(0);
    vec3 toLight = isGiven ? normalize(_WorldSpaceLight.xyz) : view.sunWay;
    vec3 light = isGiven ? _WorldSpaceLightColor.rgb * _WorldSpaceLightColor.rgb : view.sunLight;
    float facing = max(dot(normal, normalize(toLight + normalize(view.eye - at))), 0.0);
    return light * pow(facing, max(_Shininess * 128.0, 1.0)) * _Glossiness * 4.0;
}

#endif
